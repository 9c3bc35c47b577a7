import type { ScheduleTrigger } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { type AutomationRecord, automations } from "../records/automations";
import { nextRun, PATIENCE_MS } from "./recurrence";
import { startByItself } from "./start-by-itself";

/** The computer may sleep, and its clock may be set: nobody relies on a longer wait. */
const LONGEST_WAIT_MS = MINUTE_MS;

/** Starts every automation when its schedule comes due. Answers what ends it. */
export function watchSchedules(service: ServiceContext): () => void {
  let timer: NodeJS.Timeout | undefined;
  const look = () => {
    startDueRuns(service);
    // What is still due has its turn once others had theirs.
    waitForNext(PATIENCE_MS);
  };
  const waitForNext = (waitOfDueMs: number) => {
    clearTimeout(timer);
    const now = service.clock.now();
    const waits = timesIn(service).map((time) => (time > now ? time - now : waitOfDueMs));
    timer = setTimeout(look, Math.min(LONGEST_WAIT_MS, ...waits));
  };
  planAll(service);
  const endListening = automations(service.store).onChange(() => waitForNext(0));
  look();
  return () => {
    endListening();
    clearTimeout(timer);
  };
}

/** Schedules that were never planned, as those of sample automations. One that has ended stays without a next run. */
function planAll(service: ServiceContext): void {
  const deadline = performance.now() + PATIENCE_MS;
  const isUnplanned = ({ next_run_at: next }: ScheduleTrigger) => next === null;
  for (const automation of automations(service.store).list()) {
    if (!automation.triggers?.some((trigger) => trigger.type === "rrule" && isUnplanned(trigger))) continue;
    moveOn(service, automation, isUnplanned, service.clock.now());
    // Those that never come due again are looked for in vain at each start.
    if (performance.now() > deadline) return;
  }
}

function timesIn({ store }: ServiceContext): number[] {
  return automations(store)
    .list()
    .flatMap(({ triggers = [] }) => triggers)
    .flatMap((trigger) =>
      trigger.type === "rrule" && trigger.next_run_at ? Date.parse(trigger.next_run_at) : [],
    );
}

/** However often a schedule came due while the service was away, the automation runs once. */
function startDueRuns(service: ServiceContext): void {
  const now = service.clock.now();
  const deadline = performance.now() + PATIENCE_MS;
  for (const automation of automations(service.store).list()) {
    const isDue = ({ next_run_at: next }: ScheduleTrigger) => next !== null && Date.parse(next) <= now;
    if (!automation.triggers?.some((trigger) => trigger.type === "rrule" && isDue(trigger))) continue;
    if (performance.now() > deadline) return;
    try {
      // First, so that a run that can't begin isn't tried for ever.
      moveOn(service, automation, isDue, now);
      if (automation.enabled) startByItself(service, automation, { kind: "schedule", payload: null });
    } catch (error) {
      // The others run all the same.
      console.error(`${automation.id} couldn't start when it came due`, error);
    }
  }
}

/**
 * Schedules of automations that are off move on as well: switched on, one waits for its next time. However many there are
 * in one automation, together they may hold others up only as long as one.
 */
function moveOn(
  { store }: ServiceContext,
  { id, triggers = [] }: AutomationRecord,
  isDue: (schedule: ScheduleTrigger) => boolean,
  now: number,
): void {
  const deadline = performance.now() + PATIENCE_MS;
  const findNext = ({ start_at, ...schedule }: ScheduleTrigger) => {
    if (!start_at) return null;
    try {
      return nextRun({ ...schedule, start_at }, now, deadline - performance.now());
    } catch (error) {
      // Looked for again and again, it would hold everybody up each time.
      console.error(`${id} has a schedule that doesn't come due again`, error);
      return null;
    }
  };
  automations(store).patch(id, {
    triggers: triggers.map((trigger) =>
      trigger.type === "rrule" && isDue(trigger) ? { ...trigger, next_run_at: findNext(trigger) } : trigger,
    ),
  });
}
