/*
 * Checks which moments recurrence rules yield and which texts count as rules. The cases pass fixed
 * moments to `nextRun` and compare UTC text, so neither today's date nor the computer's time zone
 * matters. `findNextRun` is tried with a search that can't succeed.
 */
import { expect, test } from "vitest";
import { findNextRun, isRecurrenceRule, nextRun } from "./recurrence";

/**
 * Half past nine on a Friday in Madrid, 07:30 in UTC. Clocks there go back on 25 October, so from
 * then on the same half past nine is 08:30 in UTC.
 */
const START = "2026-10-23T09:30:00.000+02:00";

// The moment asked about is itself excluded: with COUNT=1, asking at 07:30 UTC sharp gives null.
// COUNT includes the start, so the tenth daily run falls on 1 November. An UNTIL without a time
// lasts to the end of its day in the schedule's zone.
test.each([
  ["FREQ=DAILY", "2026-10-24T12:00:00Z", "2026-10-25T08:30:00.000Z"],
  ["FREQ=DAILY;COUNT=1", "2026-10-01T00:00:00Z", "2026-10-23T07:30:00.000Z"],
  ["FREQ=DAILY;COUNT=1", "2026-10-23T07:30:00Z", null],
  ["FREQ=DAILY;COUNT=10", "2026-10-31T12:00:00Z", "2026-11-01T08:30:00.000Z"],
  ["FREQ=DAILY;UNTIL=20261026T225959Z", "2026-10-26T07:00:00Z", "2026-10-26T08:30:00.000Z"],
  ["FREQ=DAILY;UNTIL=20261026", "2026-10-26T09:00:00Z", null],
  ["FREQ=WEEKLY;INTERVAL=2;BYDAY=MO,FR", "2026-10-24T00:00:00Z", "2026-11-02T08:30:00.000Z"],
  ["FREQ=MONTHLY;BYDAY=-1FR", "2026-10-24T00:00:00Z", "2026-10-30T08:30:00.000Z"],
  ["FREQ=WEEKLY;BYDAY=MO,TU;BYHOUR=9,11;BYMINUTE=0", "2026-10-26T08:00:00Z", "2026-10-26T10:00:00.000Z"],
  ["FREQ=MINUTELY;INTERVAL=20", "2036-10-24T12:00:00Z", "2036-10-24T12:10:00.000Z"],
  // 02:30 comes twice in this night.
  ["FREQ=DAILY;BYHOUR=2;BYMINUTE=30", "2026-10-25T01:40:00Z", "2026-10-26T01:30:00.000Z"],
  // And not at all in this one.
  ["FREQ=DAILY;BYHOUR=2;BYMINUTE=30", "2027-03-27T12:00:00Z", "2027-03-28T01:30:00.000Z"],
  // What comes often doesn't pause for an hour, nor in the other one that clocks show as this.
  ["FREQ=MINUTELY;INTERVAL=15", "2026-10-25T00:45:00Z", "2026-10-25T01:00:00.000Z"],
  ["FREQ=MINUTELY;INTERVAL=15", "2026-10-25T01:00:00Z", "2026-10-25T01:15:00.000Z"],
  ["FREQ=HOURLY", "2026-10-25T00:30:00Z", "2026-10-25T01:30:00.000Z"],
  ["FREQ=HOURLY", "2026-10-25T01:30:00Z", "2026-10-25T02:30:00.000Z"],
  ["FREQ=HOURLY", "2027-03-28T00:30:00Z", "2027-03-28T01:30:00.000Z"],
])("%s comes due after %s at %s by the clocks of Madrid", (rrule_expression, after, expected) => {
  const schedule = { rrule_expression, timezone: "Europe/Madrid", start_at: START };
  expect(nextRun(schedule, Date.parse(after))).toBe(expected);
});

test("a quarter-hourly schedule runs 100 times in New York on the day that has 25 hours", () => {
  const schedule = {
    rrule_expression: "FREQ=MINUTELY;INTERVAL=15",
    timezone: "America/New_York",
    start_at: START,
  };
  const end = Date.parse("2026-11-02T00:00:00-05:00");
  let [runs, time] = [0, Date.parse("2026-11-01T00:00:00-04:00")];
  // Midnight at the beginning isn't counted and the one at the end is: 25 hours of 4 runs make
  // 100. A null would become NaN and end the loop.
  for (; time < end; runs++) time = Date.parse(nextRun(schedule, time) ?? "");
  expect(runs).toBe(100);
});

test("a rule that is looked for without end holds nobody up", async () => {
  // Steps of 24 hours from 07:30 stay in hour 7 and never meet hour 3. Each search gives up after
  // a short try here and goes on in a worker, so the five calls return before any has failed.
  const schedule = { rrule_expression: "FREQ=HOURLY;INTERVAL=24;BYHOUR=3", timezone: "UTC", start_at: START };
  const begun = performance.now();
  const searches = Array.from({ length: 5 }, () => findNextRun(schedule, Date.parse(START)));
  expect(performance.now() - begun).toBeLessThan(500);
  for (const search of searches) await expect(search).rejects.toThrow("timed out");
});

// The last has the eight digits that UNTIL asks for; it fails because there is no month 13.
test.each([
  "",
  "every day",
  "FREQ=SECONDLY",
  "FREQ=DAILY;BYHOUR=25",
  "FREQ=DAILY;EXEC=1",
  "FREQ=DAILY;INTERVAL=0",
  "FREQ=DAILY;UNTIL=20271340",
])("%j is no rule", (text) => expect(isRecurrenceRule(text)).toBe(false));
