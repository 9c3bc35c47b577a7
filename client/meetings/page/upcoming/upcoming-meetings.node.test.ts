/*
 * Runs upcomingMeetings over one set of events and compares the ids that it gives, in order, as a
 * joined string. The current moment is fixed, so results don't depend on the clock.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { upcomingMeetings } from "./upcoming-meetings";

const now = DateTime.fromISO("2027-03-03T10:00:00Z");

/** Starts and ends so many minutes from now. */
function event(id: string, start: number, end: number, rest: Partial<CalendarEvent> = {}): CalendarEvent {
  const [start_at, end_at] = [start, end].map((minutes) => now.plus({ minutes }).toUTC().toISO() ?? "");
  const times = { start_at: start_at ?? "", end_at: end_at ?? "" };
  const guests = [{ email: "ben@northwind.example" }];
  // The rest is spread last, so it can override the times, period, guests or title.
  return { id, title: id, provider: "google", ...times, period: { type: "time", ...times }, guests, ...rest };
}

/**
 * The capital letter sets it apart from the user's address below: "focus time" is left out only
 * when case is ignored.
 */
const alone = [{ email: "Ana@northwind.example" }];
const events = [
  event("Daily Standup", 60, 75),
  event("long", 30, 90),
  event("short", 30, 45),
  event("running", -60, 10),
  event("ends now", -30, 0),
  event("over", -30, -1),
  event("holiday", -60, 600, { period: { type: "full_day" } }),
  event("broken", 10, 20, { start_at: "soon" }),
  event("focus time", 90, 120, { guests: alone }),
  event("call", 95, 120, {
    guests: alone,
    provider_data: { raw: { hangoutLink: "https://meet.example/1" } },
  }),
  event("nameless", 100, 120, { title: null }),
];

/**
 * "ends now" stays because an end equal to now still counts. "short" precedes "long": both start
 * at minute 30, but end at 45 and 90.
 */
const MEETINGS = "running, ends now, short, long, Daily Standup, call, nameless";

test.each([
  ["all meetings that aren't over, the next one first", {}, MEETINGS],
  [
    "notes to oneself where they are wanted",
    { showsNonMeetings: true },
    MEETINGS.replace("call", "focus time, call"),
  ],
  ["what has the text in its title, in any case", { searchText: "STANDUP" }, "Daily Standup"],
])("shows %s", (_, wanted, found) => {
  const options = { now, searchText: "", showsNonMeetings: false, userEmail: "ana@northwind.example" };
  const shown = upcomingMeetings(events, { ...options, ...wanted });
  expect(shown.map(({ id }) => id).join(", ")).toBe(found);
});
