/*
 * Fills the store with a year of a team's daily records, from automation runs and proposed changes
 * to meetings, news and versions. addDailyWork calls one helper after the other, and they write
 * straight into the service's store. The numbers of records are fixed, while people and times come
 * from the team: memberOf hands the records round among the people, and team.at turns a place in a
 * series into a moment. Records refer to one another by id, so a new canvas comes first and what
 * belongs to it afterwards.
 */
import { DAY_MS, HOUR_MS, MINUTE_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import { progressRecords } from "../service/assistant/progress";
import type { ServiceContext } from "../service/context";
import { documentStateFromMarkdown } from "../service/documents/canvas-text";
import { addVersion } from "../service/documents/versions";
import { actionItems } from "../service/records/action-items";
import { actorOf, putAuditEvent } from "../service/records/audit-events";
import { automationRuns } from "../service/records/automation-runs";
import { automations } from "../service/records/automations";
import { calendarEvents } from "../service/records/calendar-events";
import type { CanvasRecord } from "../service/records/canvases";
import { chats, newChat } from "../service/records/chats";
import { accountsOf, connectionAccounts } from "../service/records/connection-accounts";
import { notifications, textPart } from "../service/records/notifications";
import type { Person } from "../service/records/people";
import { recordings } from "../service/records/recordings";
import { transcriptItems } from "../service/records/transcript-items";
import { guestOf } from "../service/samples/sample-events";
import { NORTHWIND } from "../service/seeds/northwind";
import { addCanvas } from "./added-canvases";

const AUTOMATIONS = 20;
const RUNS = 6_000;
const PROPOSED_CHANGES = 10_000;
const EVENTS = 30_000;
const GUESTS = 5;
const MEETINGS = 1_500;
const LINES_OF_A_MEETING = 60;
const NOTIFICATIONS = 30_000;
const AUDIT_EVENTS = 50_000;
const VERSIONS = 10_000;

/**
 * What the helpers draw on. Some compute further times with Date.parse, so at has to return
 * strings it can read, and the canvases need a created_at of that kind.
 */
interface Team {
  readonly people: readonly Person[];
  readonly canvases: readonly CanvasRecord[];
  /** The moment at which so much of the year is over. */
  readonly at: (index: number, of: number) => string;
}

/** What every working day adds besides canvases and their chats. */
export function addDailyWork(service: ServiceContext, team: Team): void {
  addRuns(service, team);
  addProposedChanges(service, team);
  // Meetings point to events by the ids that addCalendars gives them, so these two belong
  // together.
  addCalendars(service, team);
  addMeetings(service, team);
  addNews(service, team);
  addVersions(service, team);
}

function addRuns(service: ServiceContext, { people, at }: Team): void {
  const { store } = service;
  const made = Array.from({ length: AUTOMATIONS }, (_, index) => {
    const canvas = addCanvas(service, "Sum up what is new.", {
      canvas_type: "agent",
      title: `Automation ${index}`,
      creator_id: memberOf(people, index).id,
    });
    return automations(store).put({ id: createId("blueprint"), canvas_id: canvas.id, enabled: false });
  });
  // Runs go round the automations: run 45 belongs to automation 5 and to its creator, and each
  // automation ends up with 300 of the 6,000.
  for (let index = 0; index < RUNS; index++) {
    const automation_id = made[index % AUTOMATIONS]?.id ?? "";
    const creator_id = memberOf(people, index % AUTOMATIONS).id;
    const created_at = at(index, RUNS);
    const canvas = addCanvas(service, "", {
      canvas_type: "workflow_run",
      title: `Run ${index}`,
      creator_id,
      created_at,
      updated_at: created_at,
    });
    const chat = chats(store).put(newChat({ canvas_id: canvas.id, creator_id, created_at, is_shared: true }));
    const id = createId("run");
    const run = { id, canvas_id: canvas.id, chat_id: chat.id, automation_id, invoked_by: null, created_at };
    automationRuns(store).put({ ...run, message: "4 decisions, 2 questions still open" });
    // Progress is kept under the id of the chat, not of the run, and says that the work has ended
    // with an answer.
    progressRecords(store).put({
      id: chat.id,
      halted_at: null,
      is_working: false,
      asked: { speakers: [creator_id] },
      turn_end: "answered",
      changed_at: created_at,
    });
  }
}

function addProposedChanges({ store }: ServiceContext, { people, canvases: all, at }: Team): void {
  for (let index = 0; index < PROPOSED_CHANGES; index++) {
    const id = createId("action_item");
    // Some hundred canvases have most of them.
    const canvas = all[(index * 13) % (all.length / 10)];
    // Record and item carry the same id, and the item is stored as already accepted.
    actionItems(store).put({
      id,
      canvas_id: canvas?.id ?? "",
      chat_id: null,
      item: {
        id,
        title: `Change ${index}`,
        action: {
          type: "linear_issue_upsert",
          title: `What ${index} asks for`,
          description: "Who reads it needs to know what happened, where, and since when. ".repeat(10),
        },
        result: { status: "accepted", acted_at: at(index, PROPOSED_CHANGES) },
        interaction: { state: "done", user: { id: memberOf(people, index).id }, message: null },
      },
    });
  }
}

function addCalendars({ store }: ServiceContext, { people, at }: Team): void {
  for (const { id, organization_id, email } of people) {
    // Whoever already has an account with calendars keeps it; the others get one with a single
    // selected calendar.
    if (accountsOf(store, id).some(({ calendars }) => calendars)) continue;
    const calendar = { id: `calendar_${id}`, name: email ?? "", description: null, background_color: null };
    connectionAccounts(store).put({
      id: `calendar_account_${id}`,
      organization_id,
      user_id: id,
      connector_key: "google_calendar",
      connected_at: at(0, 1),
      label: email,
      encrypted_credentials: null,
      calendars: [{ ...calendar, selected: true }],
    });
  }
  for (let index = 0; index < EVENTS; index++) {
    const start_at = at(index, EVENTS);
    // The id holds the plain index, from which addMeetings builds it again. The first guest is the
    // owner of the event and the others follow at steps of seven: with 100 people, event 3 has the
    // guests 3, 10, 17, 24 and 31.
    calendarEvents(store).put({
      id: `event_year${index}`,
      organization_id: NORTHWIND,
      user_id: memberOf(people, index).id,
      title: `Meeting ${index}`,
      provider: "google",
      description: "<p>What shipped, what is in the way, and who can move it.</p>",
      location: null,
      ical_uid: `year${index}@calendar.example`,
      is_recurring: false,
      start_at,
      end_at: new Date(Date.parse(start_at) + HOUR_MS / 2).toISOString(),
      guests: Array.from({ length: GUESTS }, (_, place) =>
        guestOf(memberOf(people, index + place * 7), "accepted"),
      ),
    });
  }
}

function addMeetings(service: ServiceContext, { people, at }: Team): void {
  const { store } = service;
  for (let index = 0; index < MEETINGS; index++) {
    // Spreads 1,500 meetings over 30,000 events, about one in twenty: meeting 750 takes event
    // 15,000. The result stays below 30,000, so the event exists.
    const event = Math.floor((index / MEETINGS) * EVENTS);
    // Time and owner are computed from the event's number just as addCalendars does, so canvas and
    // event agree; change both together.
    const created_at = at(event, EVENTS);
    const creator_id = memberOf(people, event).id;
    const canvas = addCanvas(service, "- What was decided\n- Who does it\n", {
      canvas_type: "meeting",
      title: `Meeting ${event}`,
      calendar_event_id: `event_year${event}`,
      creator_id,
      created_at,
      updated_at: created_at,
    });
    const recording = recordings(store).put({
      id: createId("recording"),
      canvas_id: canvas.id,
      user_id: creator_id,
      transcription_language: null,
      created_at,
      ended_at: new Date(Date.parse(created_at) + HOUR_MS / 2).toISOString(),
      has_notes: true,
    });
    // A line starts every 30 seconds, the last at 29:30, so all 60 fit into the half hour of the
    // recording; the speakers 0 to 4 take turns.
    for (let line = 0; line < LINES_OF_A_MEETING; line++) {
      const start_time = new Date(Date.parse(created_at) + line * (MINUTE_MS / 2)).toISOString();
      transcriptItems(store).put({
        id: createId("transcript_item"),
        canvas_id: canvas.id,
        recording_id: recording.id,
        text: "I think we should write that down before anybody forgets it again.",
        source: "microphone",
        speaker: line % GUESTS,
        start_time,
        end_time: start_time,
        language: "en",
        created_at: start_time,
        updated_at: start_time,
      });
    }
  }
}

function addNews({ store }: ServiceContext, { people, at }: Team): void {
  for (let index = 0; index < NOTIFICATIONS; index++) {
    // Also serves as read_at, so every notification is stored as read.
    const created_at = at(index, NOTIFICATIONS);
    const message = `Canvas ${index} was shared with you`;
    notifications(store).put({
      id: createId("notification"),
      user_id: memberOf(people, index).id,
      type: "canvas_shared",
      created_at,
      read_at: created_at,
      message,
      content: { message: { parts: [textPart(message)] } },
      link: null,
    });
  }
  // Each series hands its own total to at, so 50,000 sign-ins cover the same stretch of time as
  // 30,000 notifications.
  for (let index = 0; index < AUDIT_EVENTS; index++) {
    const payload = { payload_type: "signed_in", actor: actorOf(memberOf(people, index)), ip_address: null };
    putAuditEvent(store, NORTHWIND, {
      id: createId("event"),
      sent_at: at(index, AUDIT_EVENTS),
      payload: { ...payload, client: "browser" },
    });
  }
}

function addVersions({ store }: ServiceContext, { canvases: all, people }: Team): void {
  const text = "What was written until then.\n\n".repeat(20);
  // Converted once, as all 10,000 versions hold the same state.
  const state = documentStateFromMarkdown(text);
  for (let index = 0; index < VERSIONS; index++) {
    const canvas = all[index % all.length];
    // Without canvases the remainder is NaN and nothing is found, so no version is added.
    if (!canvas) continue;
    // Versions of the same canvas lie a day apart: with 1,000 canvases, the versions 500, 1,500
    // and 2,500 belong to canvas 500, at 0.5, 1.5 and 2.5 days after its creation.
    const modified_at = new Date(Date.parse(canvas.created_at) + (index / all.length) * DAY_MS).toISOString();
    const author_id = memberOf(people, index).id;
    addVersion(store, { canvas_id: canvas.id, author_id, source: "user", title: null, modified_at }, [state]);
  }
}

/**
 * Goes round the people again once index reaches their number: with 40 people, 85 gives the one at
 * 5. An empty team throws.
 */
function memberOf(people: readonly Person[], index: number): Person {
  const person = people[index % people.length];
  if (!person) throw new Error("Nobody works here");
  return person;
}
