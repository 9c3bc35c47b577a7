import "./sound-wave-bars.css";
import type { CSSProperties } from "react";
import { cn } from "@/client/kit/cn";

/** How high the bars stand, as shares of their height, while nothing is heard. */
const STILL_SCALES = [0.3, 0.5, 0.8, 0.4, 0.9, 0.5, 0.7, 0.3, 0.6, 0.8, 0.4, 0.7];

interface SoundWaveBarsProps {
  readonly barsCount?: number;
  /** How many seconds a bar takes for its way up and down. */
  readonly animationSpeed?: number;
  readonly className?: string;
  readonly disabled?: boolean;
}

/** Says that something is being heard, without measuring it. As high as its class makes it. */
export function SoundWaveBars({
  barsCount = 12,
  animationSpeed = 2,
  className,
  disabled = false,
}: SoundWaveBarsProps) {
  const styleOf = (bar: number): CSSProperties =>
    disabled
      ? { transform: `scaleY(${STILL_SCALES[bar % STILL_SCALES.length]})` }
      : { animationDelay: `${(bar / barsCount) * animationSpeed}s` };
  const duration = { "--sound-wave-duration": `${animationSpeed}s` } as CSSProperties;
  return (
    <span aria-hidden className={cn("inline-flex h-full items-center gap-px", className)} style={duration}>
      {Array.from({ length: barsCount }, (_, bar) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: bars are told apart by their place alone.
          key={bar}
          className="sound-wave-bar"
          data-still={disabled || undefined}
          style={styleOf(bar)}
        />
      ))}
    </span>
  );
}
