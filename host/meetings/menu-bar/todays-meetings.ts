import type { CalendarEvent } from "@/api/types";
import { startOfDay, type TimedEvent, timedEvents } from "@/host/meetings/calendar/calendar-events";
import { MINUTE_MS } from "@/shared/durations";
import { formatRelativeStart, shortTitle } from "./meeting-texts";

const TITLE_LENGTH = 20;
/** During a meeting, one that begins this soon is what the user must know of. */
const IMMINENT_MS = 10 * MINUTE_MS;

/** What stands out of the day's meetings at a moment. */
export interface MeetingsNow {
  readonly active: TimedEvent | undefined;
  readonly next: TimedEvent | undefined;
  /** The one to show first, and whether its start or its end matters. */
  readonly featured: { readonly meeting: TimedEvent; readonly isActive: boolean } | undefined;
}

/** Those that begin today, in their order. */
export function meetingsOfToday(events: readonly CalendarEvent[], now: number): TimedEvent[] {
  const [today, tomorrow] = [startOfDay(now), startOfDay(now, 1)];
  return timedEvents(events)
    .filter(({ isFullDay, start }) => !isFullDay && start >= today && start < tomorrow)
    .sort((one, other) => one.start - other.start);
}

export function meetingsAt(meetings: readonly TimedEvent[], now: number): MeetingsNow {
  const active = meetings.find(({ start, end }) => start <= now && end > now);
  const next = meetings.find(({ start }) => start > now);
  const isImminent = active !== undefined && next !== undefined && next.start - now <= IMMINENT_MS;
  if (active && !isImminent) return { active, next, featured: { meeting: active, isActive: true } };
  return { active, next, featured: next && { meeting: next, isActive: false } };
}

/** The text beside the icon; empty when nothing comes any more. */
export function menuBarTitle({ featured }: MeetingsNow, now: number): string {
  if (!featured) return "";
  const { meeting, isActive } = featured;
  const when = isActive
    ? `ends ${formatRelativeStart(meeting.end, now)}`
    : formatRelativeStart(meeting.start, now);
  return ` ${shortTitle(meeting, TITLE_LENGTH)} • ${when}`;
}
