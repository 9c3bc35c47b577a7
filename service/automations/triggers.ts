import { setImmediate as turn } from "node:timers/promises";
import { DateTime } from "luxon";
import type {
  AutomationTrigger,
  AutomationTriggerWrite,
  EventTrigger,
  EventTriggerWrite,
  ScheduleTrigger,
  ScheduleTriggerWrite,
} from "@/api/types";
import { createId } from "@/shared/identifiers";
import { ServiceError } from "../contract/service-error";
import { oneAtATime } from "../long-work/one-at-a-time";
import { eventTypes } from "./event-types";
import { findNextRun, isRecurrenceRule, isTimeZone, type Schedule } from "./recurrence";

/** Of many that are sent at once, each is looked for after others were answered. */
const inTurn = oneAtATime();

/** A schedule that doesn't say when it begins runs at this hour. */
const USUAL_HOUR = 9;

/**
 * The triggers of an automation after an edit, which always sends all of them. One that is sent with its id stays the
 * same trigger: its address and, while nobody changes the schedule, its next run.
 */
export function takeTriggers(
  known: readonly AutomationTrigger[],
  sent: readonly AutomationTriggerWrite[],
  firstRuns: FirstRuns,
): AutomationTrigger[] {
  const left = new Map(known.map((trigger) => [trigger.id, trigger]));
  return sent.map((trigger) => {
    const sameId = left.get(trigger.id ?? "");
    const before = sameId?.type === trigger.type ? sameId : undefined;
    if (before) left.delete(before.id);
    const id = before?.id ?? createId("trigger");
    return trigger.type === "rrule"
      ? takeSchedule(id, before as ScheduleTrigger | undefined, trigger, firstRuns)
      : takeEvent(id, before as EventTrigger | undefined, trigger);
  });
}

function takeSchedule(
  id: string,
  before: ScheduleTrigger | undefined,
  sent: ScheduleTriggerWrite,
  firstRuns: FirstRuns,
): ScheduleTrigger {
  if (before && isSameSchedule(before, sent)) return before;
  const schedule = firstRuns.get(sent);
  if (!schedule)
    throw new ServiceError(409, "Somebody else has just changed this schedule. Please try again.");
  return { id, type: "rrule", ...schedule };
}

function isSameSchedule(
  before: ScheduleTrigger,
  { rrule_expression, timezone = null, start_at = null }: ScheduleTriggerWrite,
): boolean {
  return (
    before.rrule_expression === rrule_expression &&
    before.timezone === timezone &&
    before.start_at === start_at
  );
}

/** The schedules that are sent, each with the time at which it first comes due. */
type FirstRuns = ReadonlyMap<AutomationTriggerWrite, Schedule & Pick<ScheduleTrigger, "next_run_at">>;

/** Some take a while to be found, and others are answered meanwhile. So this comes before triggers are taken. */
export async function findFirstRuns(
  known: readonly AutomationTrigger[],
  sent: readonly AutomationTriggerWrite[],
  now: number,
): Promise<FirstRuns> {
  const found = new Map<AutomationTriggerWrite, Schedule & Pick<ScheduleTrigger, "next_run_at">>();
  for (const trigger of sent) {
    if (trigger.type !== "rrule") continue;
    const before = known.find(({ id }) => id === trigger.id);
    if (before?.type === "rrule" && isSameSchedule(before, trigger)) continue;
    const schedule = checkSchedule(trigger, now);
    found.set(trigger, { ...schedule, next_run_at: await firstRun(schedule, now) });
  }
  return found;
}

function checkSchedule(
  { rrule_expression, timezone = null, start_at = null }: ScheduleTriggerWrite,
  now: number,
): Schedule {
  if (!isRecurrenceRule(rrule_expression)) {
    throw new ServiceError(422, `“${rrule_expression.slice(0, 100)}” isn't a rule for a schedule`);
  }
  if (timezone !== null && !isTimeZone(timezone)) {
    throw new ServiceError(422, `“${timezone.slice(0, 100)}” isn't a time zone`);
  }
  return { rrule_expression, timezone, start_at: start_at ?? usualStart(timezone, now) };
}

function usualStart(timezone: string | null, now: number): string {
  const time = DateTime.fromMillis(now, { zone: timezone ?? "system" });
  const today = time.startOf("day").set({ hour: USUAL_HOUR });
  const start = today > time ? today : today.plus({ days: 1 });
  return start.toISO() ?? new Date(now).toISOString();
}

async function firstRun(schedule: Schedule, now: number): Promise<string | null> {
  try {
    // What takes longer goes on beside the service, and the next search begins meanwhile.
    const { found } = await inTurn(async () => {
      await turn();
      return { found: Promise.resolve(findNextRun(schedule, now)) };
    });
    return await found;
  } catch {
    // It was looked for too long.
    throw new ServiceError(422, "This schedule never comes due");
  }
}

function takeEvent(
  id: string,
  before: EventTrigger | undefined,
  { event_type, filters = null }: EventTriggerWrite,
): EventTrigger {
  const definition = eventTypes.find(({ type }) => type === event_type);
  if (!definition && before?.event_type !== event_type) {
    throw new ServiceError(422, `Korvel doesn't hear of “${event_type.slice(0, 100)}”`);
  }
  const missing = definition?.filters.find(({ key, required }) => required && !filters?.[key]);
  if (missing) throw new ServiceError(422, `${missing.label} must be chosen`);
  const event_system_key = event_type.split(".", 1)[0] ?? event_type;
  return { id, type: "event", event_type, event_system_key, filters };
}
