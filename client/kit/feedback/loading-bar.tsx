import type { ComponentProps, CSSProperties } from "react";
import { cn } from "@/client/kit/cn";
import "./loading-bar.css";

export interface LoadingBarProps extends ComponentProps<"div"> {
  /** Of one sweep, in milliseconds. */
  duration?: number;
  color?: string;
  /** In pixels. */
  height?: number;
}

/** A thin line with a light sweeping over it, for an edge of what is loading. Draws a `div`. */
export function LoadingBar({
  duration = 200,
  color = "var(--color-primary)",
  height = 1,
  className,
  style,
  ...props
}: LoadingBarProps) {
  return (
    <div {...props} className={cn("w-full overflow-hidden", className)} style={{ height, ...style }}>
      <div
        className="loading-bar animate-loading-bar-sweep"
        style={{ "--loading-bar-color": color, "--loading-bar-duration": `${duration}ms` } as CSSProperties}
      />
    </div>
  );
}
