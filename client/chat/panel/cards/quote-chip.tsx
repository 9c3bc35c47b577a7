import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

interface QuoteChipProps {
  readonly icon: IconName;
  readonly align?: "start" | "end";
  readonly children: ReactNode;
}

/** Names something that goes with a message, on one line. */
export function QuoteChip({ icon, align = "start", children }: QuoteChipProps) {
  return (
    <div
      className={cn(
        "posthog-sensitive flex h-7 min-w-0 max-w-full items-center gap-1.5 rounded-md border border-border px-2 text-secondary-foreground text-sm",
        align === "end" ? "self-end" : "self-start",
      )}
    >
      <Icon name={icon} size={14} className="shrink-0 text-icon-stroke" />
      <span className="truncate">{children}</span>
    </div>
  );
}
