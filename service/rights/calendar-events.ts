import { notFound } from "../contract/service-error";
import { type CalendarEventRecord, calendarEvents, eventsNaming } from "../records/calendar-events";
import { accountsOf, type CalendarRecord } from "../records/connection-accounts";
import type { Person } from "../records/people";
import type { Store } from "../store/store";

/** The events of the calendars that the person has chosen to see here, each with the calendar that it stands in. */
export function calendarOf(store: Store, person: Person): (event: CalendarEventRecord) => string | undefined {
  const accounts = accountsOf(store, person.id).flatMap(({ calendars }) => (calendars ? [calendars] : []));
  const selected = accounts.flat().filter((calendar) => calendar.selected);
  // An account's first calendar is the person's own: invitations stand there.
  const own = accounts.map(([first]) => first).find((calendar) => calendar?.selected);
  return (event) => placeOf(person, event, own, selected)?.id;
}

/** What stands in those calendars between two moments. */
export function calendarWithin(
  store: Store,
  person: Person,
  from: number,
  to: number,
): CalendarEventRecord[] {
  const placeOf = calendarOf(store, person);
  const shared = accountsOf(store, person.id).flatMap(({ calendars = [] }) =>
    calendars.filter(({ selected }) => selected).map(({ id }) => id),
  );
  const named = [person.id, ...shared].flatMap((id) => eventsNaming(store, id, from, to));
  const events = [...new Map(named.map((event) => [event.id, event])).values()];
  return events.filter((event) => placeOf(event) !== undefined);
}

/** The event, if the person is invited to it or it stands in a calendar of theirs. */
export function calendarEventFor(store: Store, person: Person, id: string): CalendarEventRecord {
  const event = calendarEvents(store).get(id);
  if (!event || !(isInvited(person, event) || calendarOf(store, person)(event))) {
    throw notFound("Calendar event", "not_found");
  }
  return event;
}

function placeOf(
  person: Person,
  event: CalendarEventRecord,
  own: CalendarRecord | undefined,
  selected: readonly CalendarRecord[],
): CalendarRecord | undefined {
  if (!event.calendar_id) return isInvited(person, event) ? own : undefined;
  if (event.organization_id !== person.organization_id) return undefined;
  return selected.find(({ id }) => id === event.calendar_id);
}

function isInvited(person: Person, event: CalendarEventRecord): boolean {
  const isPerson = ({ user_id }: { readonly user_id?: string }) => user_id === person.id;
  return isPerson(event) || event.guests.some((guest) => isPerson(guest) || guest.members?.some(isPerson));
}
