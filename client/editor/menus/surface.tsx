import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";

export interface SurfaceProps extends ComponentProps<"div"> {
  /** False leaves the shadow to the caller's classes. */
  readonly withShadow?: boolean;
  readonly withBorder?: boolean;
}

/** The panel on which the editor's popups lie. Draws a `div`. */
export function Surface({ withShadow = true, withBorder = true, className, ...props }: SurfaceProps) {
  return (
    <div
      {...props}
      className={cn(
        "rounded-lg bg-popover text-foreground",
        // The shadow draws an edge of its own.
        withShadow ? "shadow-popover" : withBorder && "border border-border",
        className,
      )}
    />
  );
}
