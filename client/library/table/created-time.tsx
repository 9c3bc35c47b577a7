/*
 * Shows a creation time as a `time` element, in the clock that the session's setting asks for.
 */
import { formatDateParts } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

/** "Today, 14:05" or "Mar 4, 14:05", and the exact time under the pointer. */
export function CreatedTime({ createdAt = "" }: { readonly createdAt: string | undefined }) {
  // A missing date goes in as an empty string; `relativeText` stands in when `timeText` is empty.
  const { timeText, relativeText, isoTimeText } = formatDateParts(createdAt, useUses24HourClock());
  return (
    <time dateTime={createdAt} data-editor-tooltip={isoTimeText} className="text-secondary-foreground">
      {timeText || relativeText}
    </time>
  );
}
