/*
 * Draws a model's ratings as three meters side by side. The ratings are unpacked once, with 0 for
 * what is missing, and every meter compares its number with the same five steps to decide which
 * icons stand out.
 */
import type { ModelRatings as Ratings } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

/**
 * The steps start at 1, so a value of 0 lights none of them.
 */
const STEPS = [1, 2, 3, 4, 5];

interface ModelRatingMeterProps {
  readonly icon: IconName;
  readonly label: string;
  /** From 0 to 5. */
  readonly value: number;
}

export function ModelRatingMeter({ icon, label, value }: ModelRatingMeterProps) {
  // A value of 3 lights steps 1 to 3 and leaves 4 and 5 faint; 2.5 would light two, while the
  // spoken label still tells the exact number.
  return (
    <div role="img" aria-label={`${label}: ${value} out of 5`} className="flex flex-col gap-1">
      <span className="text-[10px] text-muted-foreground leading-3">{label}</span>
      <span className="flex gap-px">
        {STEPS.map((step) => (
          <Icon
            key={step}
            name={icon}
            filled
            size={12}
            className={step <= value ? "opacity-80" : "opacity-15"}
          />
        ))}
      </span>
    </div>
  );
}

interface ModelRatingsProps {
  readonly ratings: Ratings;
  readonly className?: string;
}

/** How clever, how fast and how dear a model is. */
export function ModelRatings({ ratings, className }: ModelRatingsProps) {
  const { intelligence = 0, speed = 0, cost = 0 } = ratings;
  return (
    <div className={cn("grid grid-cols-3 gap-3", className)}>
      <ModelRatingMeter icon="IconBrain" label="Intelligence" value={intelligence} />
      <ModelRatingMeter icon="IconThunder" label="Speed" value={speed} />
      <ModelRatingMeter icon="IconCoins" label="Cost" value={cost} />
    </div>
  );
}
