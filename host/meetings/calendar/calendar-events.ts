import type { CalendarEvent } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import { isMeeting, plainEmail } from "@/shared/meetings/is-meeting";

/** During a meeting, one that begins this soon is the one to join. */
const JOIN_LOOKAHEAD_MS = 10 * MINUTE_MS;

/** An event with its times in milliseconds since 1970. */
export interface TimedEvent {
  readonly event: CalendarEvent;
  readonly start: number;
  readonly end: number;
  readonly isFullDay: boolean;
}

/** What the user's choices make of a calendar. */
export interface EventViewer {
  readonly email: string | null | undefined;
  /** Also wants to hear of events with neither guests nor a link to meet at. */
  readonly showNonMeetingEvents: boolean;
}

/** In the order given. Nothing can be planned by an event whose times can't be read. */
export function timedEvents(events: readonly CalendarEvent[]): TimedEvent[] {
  return events.flatMap((event) => {
    const start = Date.parse(event.period?.start_at ?? event.start_at);
    const end = Date.parse(event.period?.end_at ?? event.end_at);
    if (Number.isNaN(start) || Number.isNaN(end)) return [];
    return [{ event, start, end, isFullDay: event.period?.type === "full_day" }];
  });
}

export function isOngoingOrUpcoming({ isFullDay, end }: TimedEvent, now: number): boolean {
  return !isFullDay && end > now;
}

/** Whether the user wants to hear of it now. */
export function isRelevant(timed: TimedEvent, viewer: EventViewer, now: number): boolean {
  const { event } = timed;
  return (
    isOngoingOrUpcoming(timed, now) &&
    !guestHasResponse(event, viewer.email, "declined") &&
    (viewer.showNonMeetingEvents || isMeeting(event, viewer.email))
  );
}

/** The event that begins, or began, at most so many minutes from now. One that the user accepted comes first. */
export function findClosestCalendarEvent(
  events: readonly TimedEvent[],
  withinMinutes: number,
  email: string | null | undefined,
  now: number,
): CalendarEvent | undefined {
  const near = events
    .filter(({ start }) => Math.abs(start - now) <= withinMinutes * MINUTE_MS)
    .map(({ event }) => event)
    .filter((event) => !guestHasResponse(event, email, "declined"));
  return near.find((event) => guestHasResponse(event, email, "accepted")) ?? near[0];
}

/** The meeting that runs, or the next one of today if that begins soon or nothing runs. */
export function findCurrentOrNextCalendarEvent(
  events: readonly TimedEvent[],
  viewer: EventViewer,
  now: number,
): CalendarEvent | undefined {
  const relevant = events
    .filter((timed) => isRelevant(timed, viewer, now))
    .sort((one, other) => one.start - other.start);
  const tomorrow = startOfDay(now, 1);
  const current = relevant.findLast(({ start }) => start <= now);
  const next = relevant.find(({ start }) => start > now && start < tomorrow);
  const isNextNear = next !== undefined && next.start - now <= JOIN_LOOKAHEAD_MS;
  return (current && !isNextNear ? current : next)?.event;
}

/** The midnight with which the day begins here, or the one so many days later. */
export function startOfDay(now: number, daysLater = 0): number {
  const date = new Date(now);
  // By the calendar: with a change of the clocks a day has another length.
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater).getTime();
}

function guestHasResponse(
  { guests = [] }: CalendarEvent,
  email: string | null | undefined,
  response: "accepted" | "declined",
): boolean {
  const own = plainEmail(email);
  if (!own) return false;
  return guests.some((guest) => plainEmail(guest.email) === own && guest.response_status === response);
}
