/*
 * Shows when a canvas was last updated, in the reader's locale and clock, with a longer label for
 * the tooltip. A missing or unreadable date leaves the cell empty.
 */
import { DateTime } from "luxon";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

interface CanvasDateCellProps {
  readonly updatedAt: string | undefined;
}

/** "Dec 30, 2026, 15:20", and how long ago that is under the pointer. */
export function CanvasDateCell({ updatedAt = "" }: CanvasDateCellProps) {
  // Called before the early return, as hooks must run on every render.
  const uses24HourClock = useUses24HourClock();
  const date = DateTime.fromISO(updatedAt);
  // A missing `updatedAt` becomes "", which doesn't parse and so ends here too.
  if (!date.isValid) return null;
  return (
    <time
      dateTime={updatedAt}
      data-editor-tooltip={formatDateTimeLabel(date, uses24HourClock)}
      className="text-secondary-foreground tabular-nums"
    >
      {date.toLocaleString({
        month: "short",
        day: "numeric",
        year: "numeric",
        hour: "2-digit",
        minute: "2-digit",
        hourCycle: uses24HourClock ? "h23" : "h12",
      })}
    </time>
  );
}
