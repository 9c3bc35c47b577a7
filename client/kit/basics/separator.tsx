import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

interface SeparatorProps extends ComponentProps<"div"> {
  orientation?: "horizontal" | "vertical";
}

/** A hairline between two regions. */
export function Separator({ orientation = "horizontal", className, ...props }: SeparatorProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: an `hr` can't stand upright among inline parts.
    <div
      role="separator"
      aria-orientation={orientation}
      data-orientation={orientation}
      data-slot="separator"
      {...props}
      className={cn(
        "shrink-0 border-border",
        orientation === "horizontal" ? "h-px w-full border-t" : "h-full w-px border-r",
        className,
      )}
    />
  );
}
