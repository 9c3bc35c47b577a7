/*
 * Checks suggestedStartAt against a table of fixed current times and wanted days. Both the current
 * and the expected time are read in one named zone, so the zone of the machine doesn't matter.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import { suggestedStartAt } from "./suggested-schedule";

const ZONE = "Europe/Madrid";

// Where today is the wanted day, a week passes: from Monday 28 December the count begins on
// Tuesday and ends on Monday 4 January. The last row crosses the start of summer time, and 08:00
// must stay 08:00 on the clock.
test.each([
  ["tomorrow", "2026-12-21T23:30", undefined, "2026-12-22T08:00"],
  ["a weekday on Thursday", "2026-12-24T10:00", "next_weekday", "2026-12-25T08:00"],
  ["a weekday on Friday", "2026-12-25T10:00", "next_weekday", "2026-12-28T08:00"],
  ["a weekday on Saturday", "2026-12-26T10:00", "next_weekday", "2026-12-28T08:00"],
  ["Monday on Sunday", "2026-12-27T10:00", "next_monday", "2026-12-28T08:00"],
  ["Monday on Monday", "2026-12-28T06:00", "next_monday", "2027-01-04T08:00"],
  ["Friday on Thursday", "2026-12-24T10:00", "next_friday", "2026-12-25T08:00"],
  ["Friday on Friday", "2026-12-25T06:00", "next_friday", "2027-01-01T08:00"],
  ["tomorrow, with other clocks", "2027-03-27T10:00", undefined, "2027-03-28T08:00"],
] as const)("a template's first run: %s", (_, now, suggested_start_day, expected) => {
  // The day is left out, not set to undefined, where a row has none.
  const schedule = {
    rrule_expression: "FREQ=DAILY",
    suggested_start_time: "08:00",
    ...(suggested_start_day && { suggested_start_day }),
  };
  const start = suggestedStartAt(schedule, DateTime.fromISO(now, { zone: ZONE }));
  expect(start).toBe(DateTime.fromISO(expected, { zone: ZONE }).toJSDate().toISOString());
});
