import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

interface SetupStepBadgeProps {
  readonly step: number;
  readonly completed: boolean;
}

/** The number of a step, or a check mark once it is done. */
export function SetupStepBadge({ step, completed }: SetupStepBadgeProps) {
  return (
    <span
      className={cn(
        "flex size-5 shrink-0 items-center justify-center rounded-full font-medium text-xs tabular-nums",
        completed
          ? "bg-success-subtle text-success-subtle-foreground"
          : "bg-accent text-secondary-foreground",
      )}
    >
      {completed ? <Icon name="IconCheckmark2Small" size={12} aria-label="Done" /> : step}
    </span>
  );
}
