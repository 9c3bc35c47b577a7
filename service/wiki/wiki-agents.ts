/*
 * Creates agent canvases from two fixed templates and finds such canvases again by id. Creation
 * first works out a daily schedule from the template's hour, then writes two records in one store
 * transaction: the canvas with its grants, and an automation that points to it. The schedule is
 * used twice, stored in the trigger and passed on to compute the first run.
 */
import { isSystemBot } from "@/shared/automations/is-system-bot";
import { createId } from "@/shared/identifiers";
import { nextRun } from "../automations/recurrence";
import type { ServiceContext } from "../context";
import { addCanvas } from "../records/add-canvas";
import { automations } from "../records/automations";
import { type CanvasRecord, canvases } from "../records/canvases";
import { creatorGrant, type Grant } from "../records/grants";
import { type Person, people } from "../records/people";

const READERS: Grant = { grantee_type: "organization", permission_level: "viewer", source: "direct" };
const ADMINS: Grant = { grantee_type: "admins", permission_level: "editor", source: "direct" };

export const AGENTS = {
  maintainer: {
    title: "Wiki Maintainer",
    icon: "IconBooks",
    hour: 5,
    content: `Keep the wiki true and worth reading.

1. Look at new findings and at changes that people propose
2. Decide what belongs in the wiki. Leave out what will be over in a week
3. Give every claim what it rests on, and contest what nobody can back any more
4. Fill pages that are empty for more than an hour, if something reliable is known
`,
  },
  researcher: {
    title: "Wiki Researcher",
    icon: "IconSearchIntelligence",
    hour: 4,
    content: `Find what will still be worth knowing in a month, and record it for the Wiki Maintainer.

1. Read what is new in the canvases that everybody may open
2. Ask shared connections only, never those of single people
3. Note where each finding stands
`,
  },
} as const;

/** Makes one of the agents that let a wiki grow. Everybody may look at it, and admins may change it. */
export function addWikiAgent(
  service: ServiceContext,
  person: Person,
  role: keyof typeof AGENTS,
): CanvasRecord {
  const { store, clock } = service;
  // The hour only feeds the schedule, so it is split off here; title, icon and content are what
  // gets spread into the canvas.
  const { hour, ...canvas } = AGENTS[role];
  // The start is today's UTC date at the role's hour and may already be past: at 09:30 UTC the
  // maintainer starts at 05:00 of the same day. The next run is therefore worked out separately,
  // from the current time.
  const start = new Date(clock.now());
  start.setUTCHours(hour, 0, 0, 0);
  const schedule = { rrule_expression: "FREQ=DAILY", timezone: "UTC", start_at: start.toISOString() };
  return store.transaction(() => {
    const agent = addCanvas(service, person, {
      ...canvas,
      canvas_type: "agent",
      grants: [creatorGrant(person.id), ADMINS, READERS],
    });
    // Comes second because it needs the id of the canvas just added.
    automations(store).put({
      id: createId("blueprint"),
      canvas_id: agent.id,
      enabled: true,
      run_as_user_id: korvelBotOf(service, person)?.id ?? null,
      triggers: [
        {
          id: createId("trigger"),
          type: "rrule",
          ...schedule,
          next_run_at: nextRun(schedule, clock.now()),
        },
      ],
    });
    return agent;
  });
}

/** An agent that was deleted is missing. */
export function findAgent(
  { store }: ServiceContext,
  id: string | null | undefined,
): CanvasRecord | undefined {
  return id ? canvases(store).get(id) : undefined;
}

/**
 * Takes the first active system bot in the person's organization. Without one the automation is
 * still made, with null as the user it runs as.
 */
function korvelBotOf({ store }: ServiceContext, { organization_id }: Person): Person | undefined {
  return people(store)
    .list()
    .find((one) => one.organization_id === organization_id && one.status === "active" && isSystemBot(one));
}
