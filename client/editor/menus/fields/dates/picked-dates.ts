import { DateTime } from "luxon";
import type { DateTimeFieldAttributes } from "@/shared/document/schema/action-items/field-nodes";

const DATE_ONLY = /^\d{4}-\d{2}-\d{2}$/;
const USUAL_LENGTH = { hours: 1 };
const WORK_BEGINS_HOUR = 9;
const DAY = { days: 1 };

/** The value of a date field while somebody changes it. */
export interface PickedDates {
  readonly start: DateTime;
  readonly end: DateTime;
  /** Whether start and end are days without a time. */
  readonly isAllDay: boolean;
}

export interface TimeOfDay {
  readonly hour: number;
  readonly minute: number;
}

type StoredDates = Pick<DateTimeFieldAttributes, "startDateTime" | "endDateTime" | "allowTime">;

function isDateOnly(text: string): boolean {
  return DATE_ONLY.test(text);
}

export function readDates(
  { startDateTime, endDateTime, allowTime }: StoredDates,
  now: DateTime,
): PickedDates {
  const start = readDate(startDateTime) ?? now;
  return {
    start,
    end: readDate(endDateTime) ?? start.plus(USUAL_LENGTH),
    isAllDay: !allowTime || (startDateTime !== null && isDateOnly(startDateTime)),
  };
}

function readDate(text: string | null): DateTime | undefined {
  const date = text ? DateTime.fromISO(text) : undefined;
  return date?.isValid ? date : undefined;
}

/** The dates as the field stores them. */
export function writeDates({ start, end, isAllDay }: PickedDates): readonly [start: string, end: string] {
  const write = (date: DateTime) =>
    isAllDay ? date.toISODate() : date.toISO({ suppressMilliseconds: true });
  return [write(start) ?? "", write(end) ?? ""];
}

/** Moves both to another day. What ends after midnight still does. */
export function moveToDay(dates: PickedDates, day: DateTime): PickedDates {
  const { start, end } = dates;
  const days = Math.round(day.startOf("day").diff(start.startOf("day"), "days").days);
  const move = (date: DateTime) => date.plus({ days }).set({ second: 0, millisecond: 0 });
  return { ...dates, start: move(start), end: move(end) };
}

/** Something that would end before it starts keeps its length instead. */
export function startAt(dates: PickedDates, time: TimeOfDay): PickedDates {
  const start = atTime(dates.start, time);
  const sameDay = atTime(start, dates.end);
  const isWithinDay = dates.end < dates.start.plus(DAY);
  if (isWithinDay && sameDay > start) return { ...dates, start, end: sameDay };
  const end = dates.end > start ? dates.end : start.plus(dates.end.diff(dates.start));
  return { ...dates, start, end };
}

/** A time before that of the start is one of the next day. */
export function endAt(dates: PickedDates, time: TimeOfDay): PickedDates {
  const isWithinDay = dates.end < dates.start.plus(DAY);
  const end = atTime(isWithinDay ? dates.start : dates.end, time);
  return { ...dates, end: end > dates.start ? end : end.plus(DAY) };
}

export function withAllDay(dates: PickedDates, isAllDay: boolean): PickedDates {
  const { start, end } = dates;
  const isMidnight = start.hour === 0 && start.minute === 0;
  if (isAllDay || !isMidnight) return { ...dates, isAllDay };
  return {
    isAllDay,
    start: start.set({ hour: WORK_BEGINS_HOUR }),
    end: end.set({ hour: WORK_BEGINS_HOUR + USUAL_LENGTH.hours, minute: 0 }),
  };
}

function atTime(date: DateTime, { hour, minute }: TimeOfDay): DateTime {
  return date.set({ hour, minute, second: 0, millisecond: 0 });
}
