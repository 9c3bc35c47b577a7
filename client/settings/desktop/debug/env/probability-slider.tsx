/*
 * Shows a probability from 0 to 1 as a slider with the percentage beside it. It holds no state:
 * the caller gets the moved value and has to pass it back as `value`.
 */
import type { CSSProperties } from "react";
import { cn } from "@/client/kit/cn";

/**
 * One step is one percent, the same precision as the text beside the slider.
 */
const STEP = 0.01;

interface ProbabilitySliderProps {
  readonly id: string;
  readonly value: number;
  readonly onChange: (value: number) => void;
}

/** How likely something is, from never to always. */
export function ProbabilitySlider({ id, value, onChange }: ProbabilitySliderProps) {
  // Numbers out of range are clamped, so 1.4 gives 1. NaN, which `Number` makes of an undefined
  // value, gives 0.
  const probability = Number.isFinite(value) ? Math.min(1, Math.max(0, value)) : 0;
  // Rounded because of floating point: 0.29 * 100 is 28.999999999999996 and shows as 29%. The same
  // text sets the width of the filled part.
  const percent = `${Math.round(probability * 100)}%`;
  return (
    <span className="flex h-8 min-w-0 items-center gap-3">
      <input
        id={id}
        type="range"
        min={0}
        max={1}
        step={STEP}
        value={probability}
        aria-valuetext={percent}
        style={{ "--filled": percent } as CSSProperties}
        className={cn(
          "h-1 min-w-0 flex-1 cursor-pointer appearance-none rounded-full bg-input outline-none",
          "bg-linear-to-r bg-size-[var(--filled)_100%] bg-no-repeat from-primary to-primary",
          "focus-visible:outline-2 focus-visible:outline-primary focus-visible:outline-offset-8",
          "[&::-webkit-slider-thumb]:size-4 [&::-webkit-slider-thumb]:appearance-none",
          "[&::-webkit-slider-thumb]:rounded-full [&::-webkit-slider-thumb]:bg-white [&::-webkit-slider-thumb]:shadow-raised",
        )}
        onChange={({ target }) => onChange(target.valueAsNumber)}
      />
      <output htmlFor={id} className="w-10 text-end text-xs tabular-nums">
        {percent}
      </output>
    </span>
  );
}
