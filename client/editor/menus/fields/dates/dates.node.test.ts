/*
 * Checks the functions beneath the date picker without drawing it: how stored texts become dates
 * and recurrences, change, and become texts again. Most date cases start from stored text and
 * compare what would be written back, so reading and writing are tested along with the change. The
 * current time is a fixed value, which keeps the results independent of the clock.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { frequencyChoices, frequencyOf, readRecurrence, writeRecurrence } from "./frequencies";
import {
  endAt,
  moveToDay,
  type PickedDates,
  readDates,
  startAt,
  withAllDay,
  writeDates,
} from "./picked-dates";

const NOW = DateTime.fromISO("2027-01-04T10:20");
const at = (text: string) => DateTime.fromISO(text);

/**
 * With times allowed, only a start without a time makes the event a whole day.
 */
function dates(startDateTime: string | null, endDateTime: string | null = null): PickedDates {
  return readDates({ startDateTime, endDateTime, allowTime: true }, NOW);
}

function texts(picked: PickedDates): string[] {
  // Sixteen characters reach to the minute, which cuts off seconds and the offset of the machine's
  // zone. A bare date has ten and stays whole.
  return writeDates(picked).map((text) => text.slice(0, 16));
}

test("a field without dates begins now, and one without an end ends after an hour", () => {
  expect(texts(dates(null))).toEqual(["2027-01-04T10:20", "2027-01-04T11:20"]);
  expect(texts(dates("2027-01-05T22:30"))).toEqual(["2027-01-05T22:30", "2027-01-05T23:30"]);
  expect(texts(dates("2027-01-05", "2027-01-06"))).toEqual(["2027-01-05", "2027-01-06"]);
  expect(texts(dates("soon"))).toEqual(texts(dates(null)));
});

test("on another day an event over midnight keeps its length, also when the clocks change", () => {
  const party = dates("2027-01-05T22:00", "2027-01-06T01:00");
  expect(texts(moveToDay(party, at("2027-02-10")))).toEqual(["2027-02-10T22:00", "2027-02-11T01:00"]);
  const zone = { zone: "Europe/Berlin" };
  // Clocks in Berlin go forward on 28 March 2027. Moving by two calendar days keeps 09:00, where
  // adding 48 hours would give 10:00.
  const early = { start: DateTime.fromISO("2027-03-27T09:00", zone), isAllDay: false };
  const moved = moveToDay(
    { ...early, end: early.start.plus({ hours: 1 }) },
    DateTime.fromISO("2027-03-29", zone),
  );
  expect(texts(moved)).toEqual(["2027-03-29T09:00", "2027-03-29T10:00"]);
});

// A start of 14:30 only shortens the event. One of 15:30 passes the end, so the hour's length is
// kept and it ends at 16:30. An end of 09:00 isn't after 14:00 and falls on the next day.
test.each([
  ["a later start", startAt, "14:00", "15:00", 14, 30, ["05T14:30", "05T15:00"]],
  ["a start behind the end", startAt, "14:00", "15:00", 15, 30, ["05T15:30", "05T16:30"]],
  ["an end before the start", endAt, "14:00", "15:00", 9, 0, ["05T14:00", "06T09:00"]],
] as const)("%s leaves an event that can take place", (_, change, from, to, hour, minute, expected) => {
  const changed = change(dates(`2027-01-05T${from}`, `2027-01-05T${to}`), { hour, minute });
  expect(texts(changed)).toEqual(expected.map((text) => `2027-01-${text}`));
});

test("both times can be moved forward, whichever comes first", () => {
  const event = dates("2027-01-05T14:00", "2027-01-05T15:00");
  // The end first lands on the 6th at 09:00. Once the start is 08:00, that end fits on the 5th
  // again and returns there.
  const moved = startAt(endAt(event, { hour: 9, minute: 0 }), { hour: 8, minute: 0 });
  expect(texts(moved)).toEqual(["2027-01-05T08:00", "2027-01-05T09:00"]);
});

test("a day gets working hours when it gets a time", () => {
  const day = dates("2027-01-05", "2027-01-05");
  expect(texts(withAllDay(day, false))).toEqual(["2027-01-05T09:00", "2027-01-05T10:00"]);
  expect(texts(withAllDay(dates("2027-01-05T14:00"), true))).toEqual(["2027-01-05", "2027-01-05"]);
});

/**
 * The third Monday of its month, on which the monthly and yearly labels below depend.
 */
const MONDAY = at("2027-01-18");

test.each([
  [null, "Does not repeat"],
  ["RRULE:FREQ=WEEKLY;WKST=SU;INTERVAL=1;BYDAY=MO", "Weekly on Mondays"],
  ["FREQ=WEEKLY;BYDAY=FR,TH,WE,TU,MO", "Every weekday (Monday to Friday)"],
  ["FREQ=MONTHLY;BYDAY=3MO", "Monthly on the 3rd Monday"],
  ["FREQ=YEARLY;BYMONTH=1;BYMONTHDAY=18", "Annually on January 18"],
  ["FREQ=WEEKLY;INTERVAL=2;BYDAY=TU", "Custom"],
  ["FREQ=WEEKLY;BYDAY=MO;COUNT=5", "Custom"],
  ["FREQ=DAILY;COUNT=1", "Once"],
  ["FREQ=MONTHLY;BYDAY=-1FR", "Monthly"],
])("%s from a Monday on is shown as “%s”", (rule, label) => {
  const recurrence = readRecurrence(rule, MONDAY);
  // A rule that no other choice can say, such as the last Friday of a month, is found under
  // "stored" with its description as label.
  const choice = frequencyChoices(recurrence, MONDAY).find(({ value }) => value === frequencyOf(recurrence));
  expect(choice?.label).toBe(label);
});

// The 26th is a Tuesday. Plain weekly rules and days of the month follow the start, while weekdays
// chosen in a custom rule stay. Where the meaning is unchanged, the text comes back as written,
// WKST included.
test.each([
  ["RRULE:FREQ=WEEKLY;BYDAY=MO", "RRULE:FREQ=WEEKLY;BYDAY=TU"],
  ["FREQ=MONTHLY;INTERVAL=2;BYMONTHDAY=18", "FREQ=MONTHLY;INTERVAL=2;BYMONTHDAY=26"],
  ["FREQ=WEEKLY;INTERVAL=2;BYDAY=MO", "FREQ=WEEKLY;INTERVAL=2;BYDAY=MO"],
  ["FREQ=DAILY;WKST=SU", "FREQ=DAILY;WKST=SU"],
  ["FREQ=MONTHLY;BYDAY=-1FR;WKST=SU", "FREQ=MONTHLY;BYDAY=-1FR;WKST=SU"],
  [null, null],
])("what happens by %s from a Monday on happens by %s from a Tuesday on", (rule, moved) => {
  const recurrence = readRecurrence(rule, MONDAY);
  expect(writeRecurrence(recurrence && { ...recurrence, startDate: at("2027-01-26") }, rule)).toBe(moved);
});
