/*
 * Fills the store with a long, repeatable run of past meeting notes, for lists that need months of
 * entries. Start times are worked out first, latest first, and the position of a time in that list
 * then decides its topic, its writer and grants, its ids and whether it has a calendar event.
 * Everything is written in one transaction. The two newest notes follow the clock, while the rest
 * hang on a fixed date and stay put from run to run.
 */
import { DAY_MS, HOUR_MS, MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { calendarEvents } from "../records/calendar-events";
import { canvases } from "../records/canvases";
import type { Grant } from "../records/grants";
import { canvasId, EVERYONE, grantTo, sowCanvas } from "./canvas-seed";
import { NORTHWIND } from "./northwind";

const COUNT = 300;
/** So many days ago Ana wrote down the latest. More of them would fill the lists of what was edited last. */
const RECENT_DAYS = [1, 3];
/** The others: three on each working day, backwards from here. */
const LAST_DAY = Date.parse("2026-10-02T00:00:00.000Z");
const HOURS = [15, 11, 9];

const SUNDAY = 0;
const SATURDAY = 6;

const TOPICS: readonly [title: string, content: string][] = [
  ["Design critique", "- The empty list needs a first step\n- Fewer colours in the sidebar\n"],
  [
    "Support round",
    "- Eleven new questions, four about exports\n- The answer on time zones goes into the handbook\n",
  ],
  ["Talk with a pilot team", "- They share notes with their clients\n- Nobody found the folder settings\n"],
  [
    "Infrastructure check-in",
    "- Backups were restored once, in forty minutes\n- The second region waits for its contract\n",
  ],
  ["One-on-one", "- Less on the plate until the end of the month\n- A course in May\n"],
  ["Sales pipeline", "- Two trials end this week\n- The price list has a mistake on page three\n"],
  ["Accessibility review", "- Menus read well\n- The calendar says its days twice\n"],
];

/** Who wrote them, and who else may read them. */
const WRITERS: readonly [id: string, grants: Grant[]][] = [
  ["user_ana", []],
  ["user_ana", [grantTo("user_ben", "editor"), grantTo("user_mila", "viewer")]],
  ["user_ben", [grantTo("user_ana", "editor")]],
  ["user_freya", [EVERYONE]],
];

/** What was written down in meetings over several months. */
export function seedMeetingNotes({ store, clock }: ServiceContext): void {
  // The times come latest first, so index 0 is the newest note and becomes meeting001.
  store.transaction(() => {
    for (const [index, start] of meetingTimes(clock.now()).entries()) {
      const [title = "", content = ""] = TOPICS[index % TOPICS.length] ?? [];
      // The first two notes are forced to the first writer, which makes them Ana's own and shared
      // with nobody. From index 2 on the writers rotate: index 2 is Ben, 3 is Freya, 4 is Ana
      // again.
      const writer = index < RECENT_DAYS.length ? 0 : index % WRITERS.length;
      const [creator_id = "", grants = []] = WRITERS[writer] ?? [];
      const name = `meeting${String(index + 1).padStart(3, "0")}`;
      const start_at = new Date(start).toISOString();
      const end_at = new Date(start + 45 * MINUTE_MS).toISOString();
      const id = canvasId(`${name}x`);
      // Some are written down without an invitation.
      const event = index % 3 === 2 ? null : `event_${name}`;
      if (event) {
        const guests = [{ email: "team@northwind.example" }];
        const times = { start_at, end_at, provider: "google", ical_uid: `${name}@northwind.example`, guests };
        calendarEvents(store).put({
          id: event,
          organization_id: NORTHWIND,
          user_id: creator_id,
          title,
          ...times,
        });
      }
      // The canvas has to be sown before it can be patched with its start and its event.
      sowCanvas(store, { id, title, content, creator_id, grants, type: "meeting", updated_at: end_at });
      canvases(store).patch(id, { created_at: start_at, calendar_event_id: event });
    }
  });
}

/** Latest first. */
function meetingTimes(now: number): number[] {
  // Cuts the clock back to midnight UTC, so the hours added below are UTC hours too.
  const today = now - (now % DAY_MS);
  const times = RECENT_DAYS.map((days) => today - days * DAY_MS + 14 * HOUR_MS);
  // Two recent times plus three a day give 299 after 99 working days. The hundredth makes 302, and
  // the slice drops the two earliest of that day.
  for (let day = LAST_DAY; times.length < COUNT; day -= DAY_MS) {
    const weekday = new Date(day).getUTCDay();
    if (weekday === SATURDAY || weekday === SUNDAY) continue;
    times.push(...HOURS.map((hour) => day + hour * HOUR_MS));
  }
  return times.slice(0, COUNT);
}
