/*
 * Holds the small pieces from which a row of audit events is built: its time, the button that
 * opens the raw payload, and the extra row that shows it. None of them keeps state. Whether a
 * payload is open is told to the toggle from outside, and whoever draws the rows adds the payload
 * row accordingly.
 */
import { DateTime } from "luxon";
import { formatDateTimeLabel, formatFullDateTime } from "@/client/core/format/format-dates";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { TableCell, TableRow } from "@/client/kit/table/table";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** When something happened, with its seconds for who rests on it. */
export function AuditEventTime({ time }: { readonly time: DateTime<true> | DateTime<false> }) {
  // The label and its tooltip follow the same clock setting. A time that couldn't be parsed has no
  // ISO form: toISO gives null, and the dateTime attribute is left out.
  const uses24HourClock = useUses24HourClock();
  return (
    // Days of another year stand without their time.
    <time
      dateTime={time.toISO() ?? undefined}
      title={formatFullDateTime(time, uses24HourClock, DateTime.DATETIME_FULL_WITH_SECONDS)}
    >
      {formatDateTimeLabel(time, uses24HourClock)}
    </time>
  );
}

interface AuditEventPayloadToggleProps {
  /**
   * Describes the present state, while the label names what a click will do: true gives "Hide raw
   * payload".
   */
  readonly isExpanded: boolean;
  readonly onToggle: () => void;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/**
 * The analytics props are gathered by the rest parameter and passed to the button untouched, so a
 * prop added to the interface but not destructured here ends up on the button as well.
 */
export function AuditEventPayloadToggle({
  isExpanded,
  onToggle,
  ...analytics
}: AuditEventPayloadToggleProps) {
  // Serves as both tooltip and accessible name, because the button shows nothing but an icon.
  const label = isExpanded ? "Hide raw payload" : "Show raw payload";
  return (
    <Tooltip content={label}>
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={label}
        aria-expanded={isExpanded}
        onClick={onToggle}
        {...analytics}
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </Button>
    </Tooltip>
  );
}

interface AuditEventPayloadRowProps {
  /** Becomes text only now that somebody wants to read it. */
  readonly payload: object;
  /** Of the table. */
  readonly columns: number;
}

/**
 * A table row of its own, meant to follow the event's row. Its single cell must span the full
 * table, so the column count has to match the header of the table it is put into.
 */
export function AuditEventPayloadRow({ payload, columns }: AuditEventPayloadRowProps) {
  // The JSON is indented by two spaces. Its line breaks are kept, and long values wrap instead of
  // widening the table. Fields that are undefined don't appear, as JSON.stringify leaves them out.
  return (
    <TableRow className="hover:bg-transparent">
      <TableCell colSpan={columns} className="px-4 py-3">
        <pre className="whitespace-pre-wrap font-mono text-xs leading-relaxed wrap-anywhere">
          {JSON.stringify(payload, null, 2)}
        </pre>
      </TableCell>
    </TableRow>
  );
}
