import type { CalendarEvent, CalendarEventGuest } from "@/api/types";
import type { ServiceContext } from "../context";
import { collection, type StoredRecord } from "../store/store";
import { people, userAnswer } from "./people";

interface GuestRecord {
  readonly email: string;
  /** Of those who have an account here. */
  readonly user_id?: string;
  readonly response_status?: string;
  /** Of a group's address. */
  readonly members?: readonly GuestRecord[];
}

/** An event as the calendar's provider tells of it. */
export interface CalendarEventRecord
  extends StoredRecord,
    Pick<
      CalendarEvent,
      "title" | "provider" | "description" | "location" | "ical_uid" | "is_recurring" | "start_at" | "end_at"
    > {
  readonly is_full_day?: boolean;
  readonly guests: readonly GuestRecord[];
}

export const calendarEvents = collection<CalendarEventRecord>("calendar_events");

/** What labels a canvas of the event in lists. */
export function listedEventAnswer(event: CalendarEventRecord): CalendarEvent {
  const { id, title, provider, start_at, end_at, is_full_day = false } = event;
  const period = { type: is_full_day ? "full_day" : "time", start_at, end_at } as const;
  return { id, title, provider, start_at, end_at, period };
}

export function calendarEventAnswer(service: ServiceContext, event: CalendarEventRecord): CalendarEvent {
  const { description, location, ical_uid, is_recurring, guests } = event;
  return {
    ...listedEventAnswer(event),
    description,
    location,
    ical_uid,
    is_recurring,
    guests: guests.map((guest) => guestAnswer(service, guest)),
    user_preferences: null,
  };
}

function guestAnswer(service: ServiceContext, guest: GuestRecord): CalendarEventGuest {
  const person = guest.user_id ? people(service.store).get(guest.user_id) : undefined;
  return {
    email: guest.email,
    response_status: guest.response_status ?? null,
    user: person ? userAnswer(service, person) : null,
    expanded_members: guest.members?.map((member) => guestAnswer(service, member)) ?? null,
  };
}
