import { DateTime, type DateTimeFormatOptions } from "luxon";
import { DAY_MS } from "@/shared/durations";
import { capitalize } from "./words";

/** How far away a day may lie to be called by its distance: "Yesterday", "In 3 days". */
const RELATIVE_DAYS = 7;

const SHORT_DATE: DateTimeFormatOptions = { month: "short", day: "numeric" };
const SHORT_DATE_WITH_YEAR: DateTimeFormatOptions = { ...SHORT_DATE, year: "numeric" };
const LONG_DATE: DateTimeFormatOptions = { month: "long", day: "numeric", year: "numeric" };

type Distance = "today" | "near" | "this-year" | "far";

export interface DateParts {
  /** "Today", "Yesterday", "Mar 4" or "March 4, 2024". */
  readonly relativeText: string;
  /** The day with its time: "Today, 14:05". */
  readonly timeText: string;
  readonly isoTimeText: string;
}

/** The texts of a time from the service; all empty when it can't be read. */
export function formatDateParts(
  isoTime: string,
  use24HourClock: boolean,
  now: DateTime = DateTime.now(),
): DateParts {
  const date = DateTime.fromISO(isoTime);
  if (!date.isValid) return { relativeText: "", timeText: "", isoTimeText: "" };
  const clock = clockFormat(use24HourClock);
  const isoTimeText = date.toISO();
  switch (distance(date, now)) {
    case "today":
      return { relativeText: "Today", timeText: `Today, ${date.toLocaleString(clock)}`, isoTimeText };
    case "near":
      return {
        relativeText: relativeDay(date, now),
        // In January most of a list is from last year, and days further back say so.
        timeText: date.toLocaleString({
          ...(date.year === now.year ? SHORT_DATE : SHORT_DATE_WITH_YEAR),
          ...clock,
        }),
        isoTimeText,
      };
    case "this-year":
      return {
        relativeText: date.toLocaleString(SHORT_DATE),
        timeText: date.toLocaleString({ ...SHORT_DATE, ...clock }),
        isoTimeText,
      };
    case "far":
      return {
        relativeText: date.toLocaleString(LONG_DATE),
        timeText: date.toLocaleString({ ...SHORT_DATE_WITH_YEAR, ...clock }),
        isoTimeText,
      };
  }
}

/** "Today", "Yesterday", "Mar 4" or "Mar 4, 2024", for narrow places; empty when the time can't be read. */
export function formatShortDate(isoTime: string, now: DateTime = DateTime.now()): string {
  const date = DateTime.fromISO(isoTime);
  if (!date.isValid) return "";
  switch (distance(date, now)) {
    case "today":
      return "Today";
    case "near":
      return relativeDay(date, now);
    case "this-year":
      return date.toLocaleString(SHORT_DATE);
    case "far":
      return date.toLocaleString(SHORT_DATE_WITH_YEAR);
  }
}

/** "Today 14:05", "Yesterday, 14:05", "Mar 4, 14:05" or "March 4, 2024". */
export function formatDateTimeLabel(
  date: DateTime,
  use24HourClock: boolean,
  now: DateTime = DateTime.now(),
): string {
  const label = formatDateLabel(date, use24HourClock, now);
  return distance(date, now) === "this-year" ? `${label}, ${timeOfDay(date, use24HourClock)}` : label;
}

/** A day with its year and the time, however near it is: "Mar 4, 2027, 14:05". Other formats of luxon say more. */
export function formatFullDateTime(
  date: DateTime,
  use24HourClock: boolean,
  format: DateTimeFormatOptions = DateTime.DATETIME_MED,
): string {
  return date.toLocaleString({ ...format, hourCycle: use24HourClock ? "h23" : "h12" });
}

/** Like `formatDateTimeLabel`, but a day more than a week away stands without its time. */
export function formatDateLabel(
  date: DateTime,
  use24HourClock: boolean,
  now: DateTime = DateTime.now(),
): string {
  if (!date.isValid) return "";
  switch (distance(date, now)) {
    case "today":
      return `Today ${timeOfDay(date, use24HourClock)}`;
    case "near":
      return [relativeDay(date, now), timeOfDay(date, use24HourClock)].filter(Boolean).join(", ");
    case "this-year":
      return date.toLocaleString(SHORT_DATE);
    case "far":
      return date.toLocaleString(LONG_DATE);
  }
}

function distance(date: DateTime, now: DateTime): Distance {
  // Long lists name many times: comparing the parts costs a fraction of `hasSame`.
  const isSameYear = date.year === now.year;
  if (isSameYear && date.ordinal === now.ordinal) return "today";
  if (isWithinDays(date, now, RELATIVE_DAYS)) return "near";
  return isSameYear ? "this-year" : "far";
}

function isWithinDays(date: DateTime, now: DateTime, days: number): boolean {
  // Counting days by the calendar is dear, too, and most dates of a long list are plainly further away.
  if (Math.abs(date.toMillis() - now.toMillis()) > (days + 1) * DAY_MS) return false;
  return Math.abs(date.diff(now, "days").days) <= days;
}

/** Begins like "Today", which it stands under. */
function relativeDay(date: DateTime, now: DateTime): string {
  return capitalize(date.toRelativeCalendar({ base: now, unit: "days" }) ?? "");
}

function timeOfDay(date: DateTime, use24HourClock: boolean): string {
  return date.toLocaleString(clockFormat(use24HourClock));
}

export function clockFormat(use24HourClock: boolean): DateTimeFormatOptions {
  return { hour: "2-digit", minute: "2-digit", hourCycle: use24HourClock ? "h23" : "h12" };
}
