import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { formatMeetingTime, meetingDays } from "./meeting-times";

const meeting = (start_at: string, end_at?: string, type: "time" | "full_day" = "time") => ({
  created_at: "2026-12-01T07:05:00",
  calendar_event: { id: "1", title: "Sync", period: { type, start_at, end_at } } as CalendarEvent,
});

test.each([
  [meeting("2027-01-01T09:00:00", "2027-01-01T10:30:00"), "09:00 - 10:30", "9:00 - 10:30am"],
  [meeting("2027-01-01T11:30:00", "2027-01-01T13:00:00"), "11:30 - 13:00", "11:30am - 1:00pm"],
  [meeting("2027-01-01T00:15:00"), "00:15", "12:15am"],
  [meeting("soon"), "07:05", "7:05am"],
  [meeting("2027-01-01", undefined, "full_day"), "All day", "All day"],
])("a meeting's time reads alike on both clocks", (canvas, on24, on12) => {
  expect([formatMeetingTime(canvas, true), formatMeetingTime(canvas, false)]).toEqual([on24, on12]);
});

test("meetings stand under the day on which they took place, the latest first", () => {
  const starts = [
    "2026-12-31T10:00",
    "2027-01-02T09:00",
    "2026-12-20T09:00",
    "2027-01-02T11:00",
    "2027-01-01T08:00",
  ];
  const days = meetingDays(
    starts.map((start) => meeting(start)),
    DateTime.fromISO("2027-01-02T00:00"),
  );
  expect(days.map(({ label, meetings }) => [label, meetings.length])).toEqual([
    ["Today", 2],
    ["Yesterday", 1],
    ["Thu, Dec 31, 2026", 1],
    ["Sun, Dec 20, 2026", 1],
  ]);
  expect(days[0]?.meetings[0]?.calendar_event.period?.start_at).toBe("2027-01-02T11:00");
});
