/*
 * Checks the wording of the time until a meeting and the choice of the next meeting of the day.
 * Both take the current time as an argument, so the cases run against fixed times.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { formatTimeUntilStart, nextMeetingToday } from "./next-meeting";

/**
 * Half past a minute, to show the rounding: 12:05:00 is 4m 30s away, a minute is added, and 5m 30s
 * reads "in 5m".
 */
const now = DateTime.fromISO("2027-03-03T12:00:30");

test.each([
  ["2027-03-03T12:05:00", true, "in 5m"],
  ["2027-03-03T14:01:00", true, "in 2h 1m"],
  ["2027-03-03T15:00:30", true, "in 3h 1m"],
  ["2027-03-03T22:00:00", true, "in 10h"],
  ["2027-03-04T09:05:00", true, "tomorrow at 09:05"],
  ["2027-03-04T09:05:00", false, "tomorrow at 9:05 AM"],
  ["2027-03-05T13:00:00", true, "in 3 days"],
])("a meeting at %s is told as such (24 hours: %s): %s", (start, uses24HourClock, label) => {
  expect(formatTimeUntilStart(DateTime.fromISO(start), uses24HourClock, now)).toBe(label);
});

function eventAt(start_at: string, end_at: string): CalendarEvent {
  return { id: start_at, provider: "google", start_at, end_at, period: { type: "time", start_at, end_at } };
}

// A meeting ends at the very moment of its end time. At 12:10:00 the first one is over and the
// second, four minutes off, reads "in 5m". At 13:00:00 the first event still to come is
// tomorrow's, which gives nothing.
test("a meeting that is over gives way to the next one of the day", () => {
  const events = [
    eventAt("2027-03-03T11:00", "2027-03-03T12:10"),
    eventAt("2027-03-03T12:14", "2027-03-03T13:00"),
    eventAt("2027-03-04T09:00", "2027-03-04T10:00"),
  ];
  const nextAt = (time: string) => nextMeetingToday(events, true, DateTime.fromISO(`2027-03-03T${time}`));
  expect(nextAt("12:09:59")).toMatchObject({ event: events[0], timeLabel: "now", isStartingSoon: true });
  expect(nextAt("12:10:00")).toMatchObject({ event: events[1], timeLabel: "in 5m", isStartingSoon: true });
  expect(nextAt("13:00:00")).toBeUndefined();
});
