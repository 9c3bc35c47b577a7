import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Tooltip, type TooltipProps } from "@/client/kit/tooltips/tooltip";
import { useIsTruncated } from "./use-is-truncated";

export interface TruncatedTextProps
  extends Pick<TooltipProps, "side" | "align" | "delay" | "portal" | "disabled"> {
  children: ReactNode;
  className?: string;
  /** What the tooltip says; the text itself unless told otherwise. */
  content?: ReactNode;
  tooltipClassName?: string;
}

/** One line of text, whole in a tooltip where it is cut. Draws a `span`. */
export function TruncatedText({
  children,
  className,
  content = children,
  side = "top",
  disabled = false,
  tooltipClassName,
  ...tooltip
}: TruncatedTextProps) {
  const { ref, isTruncated } = useIsTruncated(children);
  return (
    <Tooltip
      {...tooltip}
      content={content}
      side={side}
      className={tooltipClassName}
      disabled={disabled || !isTruncated}
    >
      <span ref={ref} className={cn("block min-w-0 truncate", className)}>
        {children}
      </span>
    </Tooltip>
  );
}
