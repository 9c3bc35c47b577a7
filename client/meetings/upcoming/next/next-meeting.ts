import { DateTime } from "luxon";
import type { CalendarEvent } from "@/api/types";

const SOON_MINUTES = 5;

export interface NextMeetingToday {
  readonly event: CalendarEvent;
  readonly startTime: DateTime;
  /** "now" or "in 5m". */
  readonly timeLabel: string;
  readonly isOngoing: boolean;
  readonly isStartingSoon: boolean;
}

/** The first of the ordered events that isn't over, if it belongs to today. */
export function nextMeetingToday(
  events: readonly CalendarEvent[],
  uses24HourClock: boolean,
  now: DateTime,
): NextMeetingToday | undefined {
  const event = events.find(({ period }) => DateTime.fromISO(period?.end_at ?? "") > now);
  const startTime = DateTime.fromISO(event?.period?.start_at ?? "");
  if (!event || !startTime.hasSame(now, "day")) return undefined;
  const isOngoing = startTime <= now;
  return {
    event,
    startTime,
    timeLabel: isOngoing ? "now" : formatTimeUntilStart(startTime, uses24HourClock, now),
    isOngoing,
    isStartingSoon: startTime.diff(now).as("minutes") < SOON_MINUTES,
  };
}

/** "in 2h 5m", "tomorrow at 09:05" or "in 3 days". The minute that has begun counts as a whole one. */
export function formatTimeUntilStart(
  start: DateTime,
  uses24HourClock: boolean,
  now: DateTime = DateTime.now(),
): string {
  const wait = start.diff(now).plus({ minutes: 1 });
  if (start.hasSame(now, "day")) {
    return wait.toFormat("'in' h'h' m'm'").replace(" 0h ", " ").replace(" 0m", "");
  }
  if (start.hasSame(now.plus({ days: 1 }), "day")) {
    return `tomorrow at ${start.toFormat(uses24HourClock ? "HH:mm" : "h:mm a")}`;
  }
  return `in ${Math.ceil(wait.as("days"))} days`;
}
