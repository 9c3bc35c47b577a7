import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface SkillSyncStatusDotProps {
  /** The dot's colour. */
  readonly className: string;
  readonly tooltip: string;
}

/** How a skill stands to its source, as a small dot that says so under the pointer. */
export function SkillSyncStatusDot({ className, tooltip }: SkillSyncStatusDotProps) {
  return (
    <Tooltip content={tooltip}>
      {/* The dot is small: what surrounds it answers the pointer too. */}
      <span
        role="img"
        aria-label={tooltip}
        className="relative z-1 flex size-3.5 shrink-0 items-center justify-center"
      >
        <span className={cn("size-1.5 rounded-full", className)} />
      </span>
    </Tooltip>
  );
}
