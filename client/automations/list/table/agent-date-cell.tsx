/*
 * Shows a date from the service as short text in the reader's 12 or 24 hour clock, with the fuller
 * form as a tooltip and the untouched value for machines.
 */
import { formatDateParts } from "@/client/core/format/format-dates";
import { capitalize } from "@/client/core/format/words";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

interface AgentDateCellProps {
  /** As the service writes it. */
  readonly date: string;
  /**
   * For a date that stands where a sentence would start, as in the columns for runs.
   */
  readonly capitalizeText?: boolean;
}

/** "Today, 08:30" or "Jan 4, 08:30". */
export function AgentDateCell({ date, capitalizeText = false }: AgentDateCellProps) {
  const { timeText, isoTimeText } = formatDateParts(date, useUses24HourClock());
  return (
    <time
      dateTime={date}
      data-editor-tooltip={isoTimeText}
      className="text-secondary-foreground tabular-nums"
    >
      {capitalizeText ? capitalize(timeText) : timeText}
    </time>
  );
}
