/*
 * Puts made-up events into calendars, timed around the current minute. `fillCalendars` goes
 * through the connected accounts and hands each person it finds to `fillCalendar`, which stops
 * when a single event is still to come and otherwise stores what `sampleEvents` builds. Ids decide
 * what happens at a later filling: single events carry the minute of the filling and so are new
 * each time, while weekly ones carry the number of their week and are skipped if they exist.
 */
import { DAY_MS, MINUTE_MS, WEEK_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import {
  type CalendarEventRecord,
  calendarEvents,
  eventsNaming,
  type GuestRecord,
} from "../records/calendar-events";
import { connectionAccounts } from "../records/connection-accounts";
import { type Person, people } from "../records/people";
import type { Store } from "../store/store";

/** How far a calendar reaches ahead. */
const WEEKS = 12;
/**
 * Only so many colleagues are fetched for a person, so a larger `colleagues` in a sample would be
 * cut to this number without notice.
 */
const MOST_COLLEAGUES = 5;

/**
 * An event without its time and people. The fields picked from the record go into it unchanged,
 * and `eventOf` fills in those that are left out.
 */
interface SampleEvent
  extends Pick<CalendarEventRecord, "title">,
    Partial<
      Pick<
        CalendarEventRecord,
        "description" | "location" | "raw" | "provider" | "is_full_day" | "is_recurring"
      >
    > {
  readonly minutes: number;
  /** How many colleagues come, and how they answer. */
  readonly colleagues?: number;
  /**
   * The answer of the calendar's owner, "accepted" when left out. Colleagues are entered as
   * accepted whatever stands here.
   */
  readonly answer?: "accepted" | "declined" | "needsAction";
  /**
   * Also brings the owner into the guest list when no colleague is invited.
   */
  readonly hasOutsideGuest?: boolean;
}

/**
 * Has no `user_id`, unlike the guests that `guestOf` makes from people of the service.
 */
export const OUTSIDE_GUEST: GuestRecord = {
  email: "kim.berger@halden-freight.example",
  response_status: "accepted",
};

/** What people meet for around this moment, with the links that invitations of several providers bring. */
const EVENTS: readonly (SampleEvent & { readonly startsInMinutes: number })[] = [
  {
    title: "Roadmap review",
    startsInMinutes: -20,
    minutes: 45,
    colleagues: 3,
    description: "<p>One hour, three topics. Please read the plan before.</p>",
    raw: { hangoutLink: "https://meet.google.com/kor-velm-eet" },
  },
  {
    title: "Interview with Halden Freight",
    startsInMinutes: 8,
    minutes: 30,
    colleagues: 1,
    hasOutsideGuest: true,
    description:
      '<p>How do dispatchers write things down today?</p><p>Join: <a href="https://northwind.zoom.us/j/5550100200">https://northwind.zoom.us/j/5550100200</a></p>',
  },
  { title: "Write the weekly letter", startsInMinutes: 75, minutes: 60 },
  {
    title: "Support handover",
    startsInMinutes: 150,
    minutes: 25,
    colleagues: 2,
    provider: "outlook",
    description: "What is still open, and who takes it over.",
    location: "Online",
    raw: { onlineMeeting: { joinUrl: "https://teams.microsoft.com/l/meetup-join/korvel-handover" } },
  },
  { title: null, startsInMinutes: 200, minutes: 15, colleagues: 1 },
  {
    title: "Pricing with Halden Freight",
    startsInMinutes: 24 * 60,
    minutes: 60,
    colleagues: 2,
    hasOutsideGuest: true,
    description: "Our room: https://whereby.com/northwind-pricing",
  },
  {
    title: "A tool for expenses",
    startsInMinutes: 25 * 60,
    minutes: 30,
    colleagues: 1,
    answer: "declined",
    hasOutsideGuest: true,
  },
  { title: "Design review", startsInMinutes: 50 * 60, minutes: 60, colleagues: 5 },
  { title: "Lunch with the new colleagues", startsInMinutes: 74 * 60, minutes: 90, colleagues: 4 },
];

/**
 * Begins at midnight UTC, which `sampleEvents` chooses, so 24 * 60 minutes end it at the next
 * midnight.
 */
const ALL_DAY: SampleEvent = {
  title: "Visitors in the office",
  minutes: 24 * 60,
  colleagues: 2,
  is_full_day: true,
};

const WEEKLY: SampleEvent = {
  title: "Planning for the week",
  minutes: 30,
  colleagues: 3,
  is_recurring: true,
};

/** Everybody who has connected a calendar finds something in it, also when the service stood still for a week. */
export function fillCalendars(service: ServiceContext): void {
  const { store } = service;
  store.transaction(() => {
    for (const { user_id, calendars } of connectionAccounts(store).list()) {
      // An account without calendars gives a falsy value here, and the person is not even looked
      // up.
      const person = calendars && people(store).get(user_id);
      if (person) fillCalendar(service, person);
    }
  });
}

/**
 * Recurring events do not count as still to come: the series reaches weeks ahead, and would
 * otherwise keep the single events from being renewed.
 */
export function fillCalendar({ store, clock }: ServiceContext, person: Person): void {
  // Cut down to the whole minute, so 10:15:42 counts as 10:15:00. Events then start on full
  // minutes, and the division for the ids in `sampleEvents` gives a whole number.
  const now = Math.floor(clock.now() / MINUTE_MS) * MINUTE_MS;
  const toCome = eventsNaming(store, person.id, now, Number.POSITIVE_INFINITY);
  if (toCome.some(({ is_recurring }) => !is_recurring)) return;
  store.transaction(() => {
    for (const event of sampleEvents(store, person, now)) {
      // A series goes on where it is.
      if (!calendarEvents(store).get(event.id)) calendarEvents(store).put(event);
    }
  });
}

function sampleEvents(store: Store, person: Person, now: number): CalendarEventRecord[] {
  const colleagues = colleaguesOf(store, person, MOST_COLLEAGUES);
  // The order of the spread matters: a sample may replace the defaults above `...told`, but not
  // the id, the owner or the times below it.
  const eventOf = (id: string, start: number, event: SampleEvent): CalendarEventRecord => {
    // Takes out what belongs to the sample alone, so that `told` holds nothing but fields of the
    // record.
    const { minutes, colleagues: count = 0, answer = "accepted", hasOutsideGuest, ...told } = event;
    // May be shorter than `count` in a small organization. With nobody invited and no outside
    // guest, the guest list stays empty, without the owner too.
    const invited = colleagues.slice(0, count).map((colleague) => guestOf(colleague, "accepted"));
    return {
      description: null,
      location: null,
      provider: "google",
      is_recurring: false,
      ...told,
      id: `event_${id}`,
      ical_uid: `${id}@calendar.example`,
      organization_id: person.organization_id,
      user_id: person.id,
      start_at: new Date(start).toISOString(),
      end_at: new Date(start + minutes * MINUTE_MS).toISOString(),
      guests: [
        ...(invited.length > 0 || hasOutsideGuest ? [guestOf(person, answer)] : []),
        ...invited,
        ...(hasOutsideGuest ? [OUTSIDE_GUEST] : []),
      ],
    };
  };
  const filling = `${person.id}_${now / MINUTE_MS}`;
  const single = EVENTS.map(({ startsInMinutes, ...event }, index) =>
    eventOf(`${filling}_${index}`, now + startsInMinutes * MINUTE_MS, event),
  );
  // The remainder is counted from the epoch, so this is midnight in UTC and not in the person's
  // own time zone.
  const today = now - (now % DAY_MS);
  const allDay = eventOf(`${filling}_day`, today, ALL_DAY);
  // On the same weekday and at the same hour, whenever the calendar is filled again.
  const firstWeek = now - (now % WEEK_MS) + DAY_MS / 2;
  // The first date lies in the current week and may be past already. Filled in week 2900, the ids
  // end in 2900 to 2911; filled again a week later, 2901 to 2911 are there and only 2912 is added.
  const series = Array.from({ length: WEEKS }, (_, week) => {
    const event = eventOf(
      `${person.id}_week_${week + Math.floor(now / WEEK_MS)}`,
      firstWeek + week * WEEK_MS,
      WEEKLY,
    );
    // Replaces the separate uid from `eventOf`: all weeks share one, as the dates of a series do.
    return { ...event, ical_uid: `week-${person.id}@calendar.example` };
  });
  return [...single, allDay, ...series];
}

export function colleaguesOf(store: Store, person: Person, count: number): Person[] {
  return people(store)
    .list()
    .filter(({ organization_id, id }) => organization_id === person.organization_id && id !== person.id)
    .filter(({ type, status }) => type === "user" && status === "active")
    .slice(0, count);
}

export function guestOf({ id, email }: Person, response_status: string): GuestRecord {
  return { email: email ?? "", user_id: id, response_status };
}
