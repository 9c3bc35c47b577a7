import { DateTime, type DateTimeFormatOptions } from "luxon";
import type { CalendarEvent } from "@/api/types";
import { formatDateTimeLabel } from "@/client/core/format/format-dates";

const DAY: DateTimeFormatOptions = { weekday: "short", month: "short", day: "numeric" };

export interface EventTime {
  readonly label: "Time" | "Date";
  readonly start: string;
  /** None for an event of a single day. */
  readonly end?: string | undefined;
}

/** The date and time of an event, in the words of a label. */
export function eventTime(
  { period, start_at, end_at }: Pick<CalendarEvent, "period" | "start_at" | "end_at">,
  use24HourClock: boolean,
): EventTime {
  const startsAt = period?.start_at ?? start_at;
  const endsAt = period?.end_at ?? end_at;
  if (period?.type === "full_day") return days(startsAt, endsAt);
  const start = DateTime.fromISO(startsAt);
  const end = DateTime.fromISO(endsAt);
  return {
    label: "Time",
    start: formatDateTimeLabel(start, use24HourClock),
    end: end.isValid
      ? end.toLocaleString({
          hour: "2-digit",
          minute: "2-digit",
          hourCycle: use24HourClock ? "h23" : "h12",
        })
      : undefined,
  };
}

/** A day is the same day everywhere: it is read as it was written. Calendars end it with the next day's first moment. */
function days(startsAt: string, endsAt: string): EventTime {
  const start = DateTime.fromISO(startsAt, { setZone: true });
  const last = DateTime.fromISO(endsAt, { setZone: true }).minus({ milliseconds: 1 });
  const hasMoreDays = last.isValid && last > start && last.toISODate() !== start.toISODate();
  return {
    label: "Date",
    start: start.toLocaleString(DAY),
    end: hasMoreDays ? last.toLocaleString(DAY) : undefined,
  };
}
