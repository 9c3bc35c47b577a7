/*
 * Stores one recurring meeting and ties it to the canvas with its notes. The event is built first,
 * with the guests' emails read from the stored people, and then written together with the link in
 * one transaction. People and the `WEEKLY_SYNC` canvas have to be sown before.
 */
import type { ServiceContext } from "../context";
import { type CalendarEventRecord, calendarEvents } from "../records/calendar-events";
import { canvases } from "../records/canvases";
import { people } from "../records/people";
import type { Store } from "../store/store";
import { WEEKLY_SYNC } from "./library";
import { NORTHWIND } from "./northwind";

/**
 * HTML, with a list, links and one bare URL in the text, so whatever shows a description meets
 * each of these.
 */
const AGENDA = `<b>What we talk about</b><ol><li>What shipped since last week</li><li>What is in the way, and who can move it</li><li>Numbers from the beta: <a href="https://status.northwind.example/beta">status page</a></li><li>Who is away</li></ol><p>Please write your points into the notes <u>before</u> we start. If yours needs more than five minutes, ask for a meeting of its own.</p><p>Questions about the room go to <a href="mailto:clara.hoffmann@northwind.example">Clara</a>. The recording of the last time is at https://meet.northwind.example/recordings/weekly-sync</p>`;

/** A meeting whose notes are a canvas, with the markup and the group address that real invitations have. */
export function seedCalendar({ store }: ServiceContext): void {
  // Binds the store, so that `map` below can pass ids straight in.
  const guest = (id: string) => guestOf(store, id);
  // Guests come in three forms: a person with a `user_id`, a group address with its `members`, and
  // somebody from outside who has just an email.
  const event: CalendarEventRecord = {
    id: "event_weekly_sync",
    organization_id: NORTHWIND,
    user_id: "user_freya",
    title: "Weekly sync",
    provider: "google",
    description: AGENDA,
    location: "Room Fjord, or https://meet.northwind.example/weekly-sync",
    ical_uid: "weekly-sync@northwind.example",
    is_recurring: true,
    start_at: "2026-12-28T09:00:00.000Z",
    end_at: "2026-12-28T09:45:00.000Z",
    guests: [
      guest("user_freya"),
      guest("user_ana"),
      {
        email: "engineering@northwind.example",
        members: ["user_ben", "user_jonas", "user_priya", "user_emma"].map(guest),
      },
      { email: "kim.berger@halden-freight.example", response_status: "accepted" },
    ],
  };
  store.transaction(() => {
    calendarEvents(store).put(event);
    // The canvas points to the event, not the other way round.
    canvases(store).patch(WEEKLY_SYNC, { calendar_event_id: event.id });
  });
}

/**
 * Reads the email from the person's record, so the two can't differ. An id that isn't in the store
 * still makes a guest, with an empty email.
 */
function guestOf(store: Store, id: string) {
  const email = people(store).get(id)?.email ?? "";
  return { email, user_id: id, response_status: "accepted" };
}
