import { type CSSProperties, type JSX, memo } from "react";
import { cn } from "@/client/kit/cn";
import "./text-shimmer.css";

export interface TextShimmerProps {
  children: string;
  /** The element to draw. */
  as?: keyof JSX.IntrinsicElements;
  className?: string;
  /** Of one sweep, in seconds. */
  duration?: number;
  /** Half the band's width, in pixels for each character. */
  spread?: number;
  enabled?: boolean;
  /** The text unless told otherwise; null leaves it out. */
  title?: string | null;
  tabIndex?: number;
}

/** Text with a light sweeping over it: something is being worked on. Draws a `p`. */
export const TextShimmer = memo(function TextShimmer({
  children: text,
  as: Element = "p",
  className,
  duration = 2,
  spread = 2,
  enabled = true,
  title = text,
  tabIndex,
}: TextShimmerProps) {
  const Tag = Element as "p";
  return (
    <Tag
      aria-label={text}
      title={title ?? undefined}
      tabIndex={tabIndex}
      className={cn("text-shimmer", enabled && "animate-text-shimmer", className)}
      style={
        {
          "--spread": `${text.length * spread}px`,
          "--text-shimmer-duration": `${duration}s`,
        } as CSSProperties
      }
    >
      {text}
      {enabled && (
        <span aria-hidden className="text-shimmer-band">
          <span className="text-shimmer-window" data-text={text} />
        </span>
      )}
    </Tag>
  );
});
