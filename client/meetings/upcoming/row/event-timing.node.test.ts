/*
 * Checks the edges of the three timings around one meeting.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { CalendarEvent } from "@/api/types";
import { eventTiming } from "./event-timing";

const event: CalendarEvent = {
  id: "event_1",
  provider: "google",
  start_at: "2027-03-03T10:00",
  end_at: "2027-03-03T10:45",
};

// Both edges belong to the meeting: exactly ten minutes before is already "soon", and the last
// second at 10:45:00 is still "now".
test.each([
  ["09:49:59", "later"],
  ["09:50:00", "soon"],
  ["10:00:00", "now"],
  ["10:45:00", "now"],
  ["10:45:01", "later"],
])("at %s a meeting from 10:00 to 10:45 counts as %s", (time, timing) => {
  expect(eventTiming(event, DateTime.fromISO(`2027-03-03T${time}`))).toBe(timing);
});
