/*
 * Condenses a meeting's action items into a small ring and a count.
 */
import type { ActionItem } from "@/api/types";
import { ProgressRing } from "@/client/kit/feedback/progress-ring";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface ActionItemsProgressProps {
  readonly actionItems: readonly ActionItem[] | undefined;
}

/** How many of a meeting's action items are accepted or rejected; nothing for a meeting without any. */
export function ActionItemsProgress({ actionItems = [] }: ActionItemsProgressProps) {
  const count = actionItems.length;
  // Also keeps the percentage below from dividing by zero.
  if (count === 0) return null;
  // Any truthy result counts as resolved, whichever it is. Two of three items give "2 of 3" and a
  // ring at 67.
  const resolved = actionItems.filter(({ result }) => result).length;
  const summary = `${resolved} of ${count}`;
  return (
    <Tooltip content={`${summary} action items resolved`}>
      <span className="inline-flex items-center gap-1.5 whitespace-nowrap text-secondary-foreground text-sm tabular-nums">
        <ProgressRing progress={Math.round((resolved * 100) / count)} size={12} strokeWidth={1.5} />
        {summary}
      </span>
    </Tooltip>
  );
}
