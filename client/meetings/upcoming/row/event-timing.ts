/*
 * Tells where a meeting stands against the clock and writes out its time range.
 */
import { DateTime } from "luxon";
import type { CalendarEvent } from "@/api/types";
import { formatMeetingTime } from "@/client/library/folder/contents/meeting-times";

/** How long before its start a meeting offers to join it without being asked. */
const SOON_MINUTES = 10;

/**
 * "later" also covers meetings that are over, so it means neither running nor about to start.
 */
export type EventTiming = "now" | "soon" | "later";

export function eventTiming({ start_at, end_at }: CalendarEvent, now: DateTime): EventTiming {
  const start = DateTime.fromISO(start_at);
  if (start <= now) return now <= DateTime.fromISO(end_at) ? "now" : "later";
  // Reached only before the start, so the difference is positive. A start that can't be read
  // compares as false throughout and ends as "later".
  return start.diff(now).as("minutes") <= SOON_MINUTES ? "soon" : "later";
}

/** "10:00 - 10:45" or "10:00 - 10:45am". */
export function eventTimeRange({ period, ...event }: CalendarEvent, uses24HourClock: boolean): string {
  const { start_at, end_at } = event;
  // The event's own times take the place of those in its period, of which only the type is kept;
  // without a period it counts as "time".
  const timed = { ...event, period: { type: period?.type ?? "time", start_at, end_at } };
  return formatMeetingTime({ calendar_event: timed }, uses24HourClock);
}
