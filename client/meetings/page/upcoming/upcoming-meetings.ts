import type { DateTime } from "luxon";
import type { CalendarEvent } from "@/api/types";
import { isMeeting } from "@/shared/meetings/is-meeting";

interface UpcomingMeetingsOptions {
  readonly now: DateTime;
  readonly searchText: string;
  /** Also what the user has noted down for themselves. */
  readonly showsNonMeetings: boolean;
  readonly userEmail: string | null | undefined;
}

/** What is still to come or running of a calendar, the next one first. What takes the whole day is no meeting. */
export function upcomingMeetings(
  events: readonly CalendarEvent[],
  { now, searchText, showsNonMeetings, userEmail }: UpcomingMeetingsOptions,
): readonly CalendarEvent[] {
  const wanted = searchText.toLowerCase();
  return events
    .map((event) => ({ event, start: Date.parse(event.start_at), end: Date.parse(event.end_at) }))
    .filter(({ event, start, end }) => {
      if (event.period?.type !== "time" || Number.isNaN(start) || !(end >= now.toMillis())) return false;
      if (wanted && !event.title?.toLowerCase().includes(wanted)) return false;
      return showsNonMeetings || isMeeting(event, userEmail);
    })
    .sort((one, other) => one.start - other.start || one.end - other.end)
    .map(({ event }) => event);
}
