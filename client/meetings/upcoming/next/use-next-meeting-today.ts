import { DateTime } from "luxon";
import type { CalendarEvent } from "@/api/types";
import { everyMinute, useMinuteClock } from "@/client/meetings/upcoming/days/minute-clock";
import { type NextMeetingToday, nextMeetingToday } from "./next-meeting";

/** Today's current or next meeting of an ordered list. Its label follows the clock until the last one is over. */
export function useNextMeetingToday(
  events: readonly CalendarEvent[],
  uses24HourClock: boolean,
): NextMeetingToday | undefined {
  const isLeftToday = () => nextMeetingToday(events, uses24HourClock, DateTime.now()) !== undefined;
  const now = useMinuteClock((onMinute) => everyMinute(onMinute, isLeftToday));
  return nextMeetingToday(events, uses24HourClock, now);
}
