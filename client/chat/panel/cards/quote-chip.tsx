import type { ReactElement, ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface QuoteChipProps {
  /** An icon of the kit, or a picture of its own. */
  readonly icon: IconName | ReactElement;
  readonly align?: "start" | "end";
  /** What a click on the chip does. Without it the chip only names something. */
  readonly action?: QuoteChipAction | undefined;
  readonly children: ReactNode;
}

interface QuoteChipAction {
  readonly hint: string;
  readonly analyticsId: string;
  readonly onClick: () => void;
}

/** Names something that goes with a message, on one line: a `button` where it can be opened, else a `div`. */
export function QuoteChip({ icon, align = "start", action, children }: QuoteChipProps) {
  const className = cn(
    "posthog-sensitive flex h-7 min-w-0 max-w-full items-center gap-1.5 rounded-md border border-border px-2 text-secondary-foreground text-sm",
    align === "end" ? "self-end" : "self-start",
  );
  const content = (
    <>
      {typeof icon === "string" ? <Icon name={icon} size={14} className="shrink-0 text-icon-stroke" /> : icon}
      <span className="truncate">{children}</span>
    </>
  );
  if (!action) return <div className={className}>{content}</div>;
  return (
    <Tooltip content={action.hint}>
      <Button
        variant="base"
        size="fitContent"
        className={cn(className, "shrink hover:border-border-strong hover:text-foreground")}
        analyticsId={action.analyticsId}
        analyticsCategory="chat-history"
        onClick={action.onClick}
      >
        {content}
      </Button>
    </Tooltip>
  );
}
