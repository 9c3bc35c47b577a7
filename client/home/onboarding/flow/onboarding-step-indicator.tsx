/*
 * Draws progress as a row of dots, which are hidden from screen readers; these get one label for
 * the whole row instead.
 */
import { cn } from "@/client/kit/cn";

interface OnboardingStepIndicatorProps {
  /** Counted from 1. */
  readonly step: number;
  readonly total: number;
}

/** How far somebody is: a dot for each step. */
export function OnboardingStepIndicator({ step, total }: OnboardingStepIndicatorProps) {
  // At step 3 of 6, dots 1 and 2 are faint, dot 3 is wide and in full colour, and 4 to 6 are grey.
  return (
    <div role="status" aria-label={`Step ${step} of ${total}`} className="flex items-center gap-1.5">
      {Array.from({ length: total }, (_, index) => index + 1).map((dot) => (
        <span
          key={dot}
          aria-hidden
          className={cn(
            "h-1.5 rounded-full",
            dot === step ? "w-5 bg-primary" : "w-1.5",
            dot < step && "bg-primary/40",
            dot > step && "bg-border-strong",
          )}
        />
      ))}
    </div>
  );
}
