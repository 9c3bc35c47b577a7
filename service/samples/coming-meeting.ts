/*
 * Puts a meeting that is about to begin into a person's calendar, on request with a canvas shared
 * with the guests. Whatever earlier meeting of this kind is still ahead or running is ended first,
 * in the same transaction, so the person has one at a time. Such meetings are recognised by their
 * id's prefix alone.
 */
import { HOUR_MS, MINUTE_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { addCanvas } from "../records/add-canvas";
import { type CalendarEventRecord, calendarEvents, eventsNaming } from "../records/calendar-events";
import { creatorGrant, type Grant } from "../records/grants";
import type { Person } from "../records/people";
import { colleaguesOf, guestOf, OUTSIDE_GUEST } from "./sample-events";

const STARTS_IN_MS = MINUTE_MS;
const LASTS_MS = 15 * MINUTE_MS;
/**
 * `endEarlier` finds its meetings by this, so events stored under another prefix would no longer
 * be ended.
 */
const ID_PREFIX = "event_coming";
/** Long enough for the invitation to be sent again. */
const INVITED_BEFORE_MS = 30 * HOUR_MS;
const COLLEAGUES = 3;

/** A meeting that begins in a minute. The one that was asked for before is over then. */
export function addComingMeeting(
  service: ServiceContext,
  person: Person,
  { hasCanvas }: { hasCanvas: boolean },
): CalendarEventRecord {
  const { store, clock } = service;
  // Read once, so that the meeting and the age of the invitation count from the same moment.
  const now = clock.now();
  const start = now + STARTS_IN_MS;
  const colleagues = colleaguesOf(store, person, COLLEAGUES);
  return store.transaction(() => {
    // Has to come before the new event is stored, which has the same prefix and owner and could be
    // ended along with the old ones.
    endEarlier(service, person);
    const id = createId(ID_PREFIX);
    // Asked for at 09:00, the meeting lasts from 09:01 to 09:16.
    const event = calendarEvents(store).put({
      id,
      ical_uid: `${id}@calendar.example`,
      organization_id: person.organization_id,
      user_id: person.id,
      title: "Beta questions with Halden Freight",
      description: "<p>What is still open before the first twelve teams begin.</p>",
      location: null,
      provider: "google",
      is_recurring: false,
      start_at: new Date(start).toISOString(),
      end_at: new Date(start + LASTS_MS).toISOString(),
      guests: [
        ...[person, ...colleagues].map((guest) => guestOf(guest, "accepted")),
        OUTSIDE_GUEST,
        { email: "lou.winter@halden-freight.example", response_status: "needsAction" },
      ],
      raw: { hangoutLink: "https://meet.google.com/bet-aque-sti" },
    });
    // The canvas hangs on the event by its id, so the event is stored first. Colleagues may edit,
    // while the outside guest has only a pending invitation.
    if (hasCanvas) {
      addCanvas(service, person, {
        canvas_type: "meeting",
        title: event.title ?? null,
        calendar_event_id: event.id,
        grants: [creatorGrant(person.id), ...colleagues.map(editor), oldInvitation(now)],
        content: "- Who answers support mail on the weekend?\n- Does the old importer stay for a month?\n",
      });
    }
    return event;
  });
}

function endEarlier({ store, clock }: ServiceContext, person: Person): void {
  const now = clock.now();
  for (const { id, user_id, start_at } of eventsNaming(store, person.id, now, Number.POSITIVE_INFINITY)) {
    // Leaves alone the person's ordinary events and those that belong to somebody else.
    if (!id.startsWith(ID_PREFIX) || user_id !== person.id) continue;
    // Keeps the start from falling after the new end. A meeting due at 09:01 and replaced at
    // 09:00:30 starts and ends at 09:00:30; replaced at 09:05, it keeps its start.
    const start = Math.min(Date.parse(start_at), now);
    const times = { start_at: new Date(start).toISOString(), end_at: new Date(now).toISOString() };
    calendarEvents(store).patch(id, times);
  }
}

function editor({ id }: Person): Grant {
  return { grantee_type: "user", grantee_user_id: id, permission_level: "editor", source: "direct" };
}

/**
 * Asked for at 15:00, the invitation looks sent at 09:00 the day before.
 */
function oldInvitation(now: number): Grant {
  return {
    grantee_type: "pending_invitation",
    email: OUTSIDE_GUEST.email,
    permission_level: "viewer",
    source: "direct",
    invitation_sent_at: new Date(now - INVITED_BEFORE_MS).toISOString(),
  };
}
