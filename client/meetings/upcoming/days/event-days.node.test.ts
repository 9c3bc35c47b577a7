/*
 * Checks how events are gathered into days, with and without a leading group for today. The
 * helpers reduce each group to its date and the ids of its events, which keeps the expected values
 * short.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { groupEventsByDay } from "./event-days";

const now = DateTime.fromISO("2027-03-03T12:00");

/**
 * The start doubles as the id, so the expected lists name events by their times.
 */
function eventAt(start: string): CalendarEvent {
  return { id: start, provider: "google", start_at: start, end_at: start };
}

function groups(starts: readonly string[], includeTodayPlaceholder: boolean) {
  return groupEventsByDay(starts.map(eventAt), { includeTodayPlaceholder, now }).map(
    ({ date, events }) => [date.toISODate(), events.map(({ id }) => id)] as const,
  );
}

// Today is put in before any event is read, which is why 3 March comes ahead of 2 March. "soon" is
// no ISO time and falls out without leaving an empty day.
test.each([
  {
    name: "today leads, also without events, and what began earlier comes after it",
    starts: ["2027-03-02T23:30", "2027-03-04T09:00", "2027-03-04T15:00"],
    includesToday: true,
    expected: [
      ["2027-03-03", []],
      ["2027-03-02", ["2027-03-02T23:30"]],
      ["2027-03-04", ["2027-03-04T09:00", "2027-03-04T15:00"]],
    ],
  },
  {
    name: "later pages show their own days only, without events that have no time",
    starts: ["soon", "2027-03-04T09:00"],
    includesToday: false,
    expected: [["2027-03-04", ["2027-03-04T09:00"]]],
  },
])("$name", ({ starts, includesToday, expected }) => {
  expect(groups(starts, includesToday)).toEqual(expected);
});
