import type { AutomationTrigger, ScheduleTrigger } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { doInSteps } from "../long-work/in-steps";
import { type AutomationRecord, automations } from "../records/automations";
import type { Store } from "../store/store";
import { findNextRun, SHORT_PATIENCE_MS } from "./recurrence";
import { startByItself } from "./start-by-itself";

/** The computer may sleep, and its clock may be set: nobody relies on a longer wait. */
const LONGEST_WAIT_MS = MINUTE_MS;
/** Nobody is there yet when the service starts, but somebody waits for it. */
const START_MS = 1000;
/** Of however many schedules that come due at once, so long are some started before others are answered. */
const TURN_MS = 50;

/** Starts every automation when its schedule comes due. Answers what ends it. */
export function watchSchedules(service: ServiceContext): () => void {
  let timer: NodeJS.Timeout | undefined;
  const ending = new AbortController();
  const look = (turnMs = TURN_MS) => {
    startDueRuns(service, ending.signal, turnMs);
    // What is still due has its turn once others had theirs.
    waitForNext(TURN_MS);
  };
  const waitForNext = (waitOfDueMs: number) => {
    clearTimeout(timer);
    const now = service.clock.now();
    const waits = timesIn(service).map((time) => (time > now ? time - now : waitOfDueMs));
    timer = setTimeout(() => look(), Math.min(LONGEST_WAIT_MS, ...waits));
  };
  planAll(service, ending.signal);
  const endListening = automations(service.store).onChange(() => waitForNext(0));
  look(START_MS);
  return () => {
    ending.abort();
    endListening();
    clearTimeout(timer);
  };
}

/** Schedules that were never planned, as those of sample automations. One that has ended stays without a next run. */
function planAll(service: ServiceContext, signal: AbortSignal): void {
  const isUnplanned = ({ next_run_at: next }: ScheduleTrigger) => next === null;
  const unplanned = automations(service.store)
    .list()
    .filter(({ triggers }) => triggers?.some((trigger) => trigger.type === "rrule" && isUnplanned(trigger)))
    .map(({ id }) => id);
  const deadline = performance.now() + START_MS;
  const planNext = () => {
    if (signal.aborted) return false;
    const automation = automations(service.store).get(unplanned.shift() ?? "");
    if (automation) moveOn(service, automation, isUnplanned, signal, deadline - performance.now());
    return unplanned.length > 0;
  };
  let hasMore = planNext();
  while (hasMore && performance.now() < deadline) hasMore = planNext();
  if (hasMore) doInSteps(planNext);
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
function startDueRuns(service: ServiceContext, signal: AbortSignal, turnMs: number): void {
  const now = service.clock.now();
  const deadline = performance.now() + turnMs;
  for (const automation of automations(service.store).list()) {
    const isDue = ({ next_run_at: next }: ScheduleTrigger) => next !== null && Date.parse(next) <= now;
    if (!automation.triggers?.some((trigger) => trigger.type === "rrule" && isDue(trigger))) continue;
    if (performance.now() > deadline) return;
    try {
      // First, so that a run that can't begin isn't tried for ever.
      moveOn(service, automation, isDue, signal);
      if (automation.enabled) startByItself(service, automation, { kind: "schedule", payload: null });
    } catch (error) {
      // The others run all the same.
      console.error(`${automation.id} couldn't start when it came due`, error);
    }
  }
}

/** Schedules of automations that are off move on as well: switched on, one waits for its next time. */
function moveOn(
  { store, clock }: ServiceContext,
  { id, triggers = [] }: AutomationRecord,
  isDue: (schedule: ScheduleTrigger) => boolean,
  signal: AbortSignal,
  patienceMs = 0,
): void {
  const findNext = ({ start_at, ...schedule }: ScheduleTrigger) => {
    const next = start_at
      ? findNextRun({ ...schedule, start_at }, clock.now(), Math.max(SHORT_PATIENCE_MS, patienceMs))
      : null;
    if (!(next instanceof Promise)) return next;
    next.then(
      (found) => void (signal.aborted || plan(store, id, { ...schedule, start_at }, found)),
      // Looked for again and again, it would never let the others have their turn.
      (error) => console.error(`${id} has a schedule that doesn't come due again`, error),
    );
    return null;
  };
  automations(store).patch(id, {
    triggers: triggers.map((trigger) =>
      trigger.type === "rrule" && isDue(trigger) ? { ...trigger, next_run_at: findNext(trigger) } : trigger,
    ),
  });
}

/** Notes when a schedule comes due that took a while to be looked for, unless somebody has changed it meanwhile. */
function plan(store: Store, automationId: string, schedule: ScheduleTrigger, next: string | null): void {
  const { triggers = [] } = automations(store).get(automationId) ?? {};
  const isWaiting = (trigger: AutomationTrigger) =>
    trigger.type === "rrule" &&
    trigger.id === schedule.id &&
    trigger.rrule_expression === schedule.rrule_expression &&
    trigger.next_run_at === null;
  automations(store).patch(automationId, {
    triggers: triggers.map((trigger) => (isWaiting(trigger) ? { ...schedule, next_run_at: next } : trigger)),
  });
}
