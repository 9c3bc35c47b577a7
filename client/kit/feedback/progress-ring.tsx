import type { SVGProps } from "react";
import { cn } from "@/client/kit/cn";

/** Of the circle; shown at 0 %, so that a ring that hasn't begun is still seen as one. */
const EMPTY_SLIVER = 0.02;

export interface ProgressRingProps extends Omit<SVGProps<SVGSVGElement>, "children"> {
  /** In percent. */
  progress: number;
  /** In pixels, as is the stroke's width. */
  size?: number;
  strokeWidth?: number;
  color?: string;
  backgroundColor?: string;
}

/** How much of something is done. Draws an `svg`, silent unless it has a label. */
export function ProgressRing({
  progress,
  size = 16,
  strokeWidth = 2,
  color = "var(--color-main-500)",
  backgroundColor = "var(--color-border-strong)",
  className,
  ...props
}: ProgressRingProps) {
  const percent = Math.min(100, Math.max(0, progress));
  const radius = (size - strokeWidth) / 2;
  const circumference = 2 * Math.PI * radius;
  const doneShare = percent === 0 ? EMPTY_SLIVER : percent / 100;
  const circle = { cx: size / 2, cy: size / 2, r: radius, fill: "none", strokeWidth };
  const isSilent = !props["aria-label"] && !props["aria-labelledby"];
  return (
    // biome-ignore lint/a11y/noSvgWithoutTitle: a ring that says something is given a label, the others are hidden.
    <svg
      width={size}
      height={size}
      {...(isSilent
        ? { "aria-hidden": true }
        : { role: "progressbar", "aria-valuemin": 0, "aria-valuemax": 100, "aria-valuenow": percent })}
      {...props}
      className={cn("shrink-0 -rotate-90", className)}
    >
      <circle {...circle} stroke={backgroundColor} />
      <circle
        {...circle}
        stroke={color}
        strokeLinecap="round"
        strokeDasharray={circumference}
        strokeDashoffset={circumference * (1 - doneShare)}
        className="transition-[stroke-dashoffset] duration-300 ease-in-out"
      />
    </svg>
  );
}
