import type { CalendarEvent, CalendarEventGuest, CalendarEventProviderData } from "@/api/types";
import type { ServiceContext } from "../context";
import { growingCollection } from "../store/growing-collection";
import type { Store, StoredRecord } from "../store/store";
import { eventPreferencesAnswer } from "./calendar-event-preferences";
import { fullName, type Person, people, userOf } from "./people";

export interface GuestRecord {
  readonly email: string;
  /** Of those who have an account here. */
  readonly user_id?: string;
  readonly response_status?: string;
  /** Of a group's address. */
  readonly members?: readonly GuestRecord[];
}

/** An event as the calendar's provider tells of it. One record stands for it in the calendars of all guests. */
export interface CalendarEventRecord
  extends StoredRecord,
    Pick<
      CalendarEvent,
      "title" | "provider" | "description" | "location" | "ical_uid" | "is_recurring" | "start_at" | "end_at"
    > {
  readonly organization_id: string;
  /** Who invites. */
  readonly user_id: string;
  /** Of an event that nobody is invited to: the shared calendar that it stands in. */
  readonly calendar_id?: string;
  readonly is_full_day?: boolean;
  readonly guests: readonly GuestRecord[];
  /** Where the provider keeps the address of an online meeting. */
  readonly raw?: CalendarEventProviderData["raw"];
}

export const calendarEvents = growingCollection<CalendarEventRecord>("calendar_events", {
  by: ["ical_uid"],
  times: { start: "start_at", end: "end_at", names: ["user_id", "calendar_id"] },
});

/** Events at some time between the two that name a person, as who invites or is invited, or a calendar. */
export function eventsNaming(
  store: Store,
  id: string,
  from: number,
  to: number,
): readonly CalendarEventRecord[] {
  return calendarEvents(store).listWithin({ from: isoTime(from), to: isoTime(to) }, id);
}

/** Later years are written with a sign, and would come first. */
const END_OF_TIME = Date.parse("9999-12-31T23:59:59.999Z");

function isoTime(time: number): string {
  return new Date(Math.min(Math.max(time, 0), END_OF_TIME)).toISOString();
}

/** Those who have an account here, with the members of groups. */
export function guestsOf({ guests }: CalendarEventRecord): readonly string[] {
  const ids = guests.flatMap(({ user_id, members = [] }) => [user_id, ...members.map((one) => one.user_id)]);
  return [...new Set(ids.filter((id) => id !== undefined))];
}

export function guestNames(store: Store, event: CalendarEventRecord): string[] {
  return guestsOf(event).flatMap((id) => {
    const guest = people(store).get(id);
    return (guest && fullName(guest)) ?? [];
  });
}

/** What labels a canvas of the event in lists. */
export function listedEventAnswer(event: CalendarEventRecord): CalendarEvent {
  const { id, title, provider, start_at, end_at, is_full_day = false } = event;
  const period = { type: is_full_day ? "full_day" : "time", start_at, end_at } as const;
  return { id, title, provider, start_at, end_at, period };
}

export function calendarEventAnswer(
  service: ServiceContext,
  person: Person,
  event: CalendarEventRecord,
): CalendarEvent {
  const { description, location, ical_uid, is_recurring, guests, raw } = event;
  return {
    ...listedEventAnswer(event),
    description,
    location,
    ical_uid,
    is_recurring,
    cross_calendar_occurrence_id: event.id,
    guests: guests.map((guest) => guestAnswer(service, guest)),
    user_preferences: ical_uid ? eventPreferencesAnswer(service.store, person, ical_uid) : null,
    provider_data: { raw: { ...raw, description } },
  };
}

function guestAnswer(service: ServiceContext, guest: GuestRecord): CalendarEventGuest {
  return {
    email: guest.email,
    response_status: guest.response_status ?? null,
    user: userOf(service, guest.user_id),
    expanded_members: guest.members?.map((member) => guestAnswer(service, member)) ?? null,
  };
}
