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
import { eventTypes } from "./event-types";
import { isRecurrenceRule, isTimeZone, nextRun, PATIENCE_MS, type Schedule } from "./recurrence";

/** A schedule that doesn't say when it begins runs at this hour. */
const USUAL_HOUR = 9;

/**
 * The triggers of an automation after an edit, which always sends all of them. One that is sent with its id stays the
 * same trigger: its address and, while nobody changes the schedule, its next run.
 */
export function takeTriggers(
  known: readonly AutomationTrigger[],
  sent: readonly AutomationTriggerWrite[],
  now: number,
): AutomationTrigger[] {
  // However many there are, all together may hold others up only as long as one.
  const deadline = performance.now() + PATIENCE_MS;
  const findFirst = (schedule: Schedule) => firstRun(schedule, now, deadline - performance.now());
  const left = new Map(known.map((trigger) => [trigger.id, trigger]));
  return sent.map((trigger) => {
    const sameId = left.get(trigger.id ?? "");
    const before = sameId?.type === trigger.type ? sameId : undefined;
    if (before) left.delete(before.id);
    const id = before?.id ?? createId("trigger");
    return trigger.type === "rrule"
      ? takeSchedule(id, before as ScheduleTrigger | undefined, trigger, now, findFirst)
      : takeEvent(id, before as EventTrigger | undefined, trigger);
  });
}

function takeSchedule(
  id: string,
  before: ScheduleTrigger | undefined,
  { rrule_expression, timezone = null, start_at = null }: ScheduleTriggerWrite,
  now: number,
  findFirst: (schedule: Schedule) => string | null,
): ScheduleTrigger {
  const isSame =
    before?.rrule_expression === rrule_expression &&
    before.timezone === timezone &&
    before.start_at === start_at;
  if (before && isSame) return before;
  if (!isRecurrenceRule(rrule_expression)) {
    throw new ServiceError(422, `“${rrule_expression.slice(0, 100)}” isn't a rule for a schedule`);
  }
  if (timezone !== null && !isTimeZone(timezone)) {
    throw new ServiceError(422, `“${timezone.slice(0, 100)}” isn't a time zone`);
  }
  const schedule = { rrule_expression, timezone, start_at: start_at ?? usualStart(timezone, now) };
  return { id, type: "rrule", ...schedule, next_run_at: findFirst(schedule) };
}

function usualStart(timezone: string | null, now: number): string {
  const time = DateTime.fromMillis(now, { zone: timezone ?? "system" });
  const today = time.startOf("day").set({ hour: USUAL_HOUR });
  const start = today > time ? today : today.plus({ days: 1 });
  return start.toISO() ?? new Date(now).toISOString();
}

function firstRun(schedule: Schedule, now: number, patienceMs: number): string | null {
  try {
    return nextRun(schedule, now, patienceMs);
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
