/*
 * Ends the control from outside the queue, in a fixed order: block, cancel the job, close the
 * driver, answer for the job, interrupt the turn, wait for the queue, confirm. The block and the
 * cancellation are in place before the first wait, so a job that wakes up finds both. Only a
 * confirmed end lifts the block.
 */
import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import { settledWithin } from "@/host/platform/waiting";
import type { RequestExecution } from "./computer-use-neighbours";
import type { AcceptedJob, ControlState } from "./control-state";

export interface StopOptions {
  readonly control: ControlState;
  readonly execution: Pick<RequestExecution, "stoppedResult">;
  readonly clock: HostClock;
  readonly log: Log;
}

/** How long the turn may wait for the result of what was stopped before it is interrupted. */
const STOP_GRACE_MS = 1000;
/**
 * Bounded, so that an operation that never settles can't hold up the stop for ever.
 */
const QUEUE_GRACE_MS = 5000;
const STOPPED_RESULT_LIMIT_MS = 5000;

const STOP_FAILED = "Could not confirm that Computer Use control stopped";

/** Ends all control. True when there was any; rejects, and keeps everything blocked, when its end isn't confirmed. */
export async function performStop({ control, execution, clock, log }: StopOptions): Promise<boolean> {
  const { activeJob: job, runtime, activity, stoppedRuns } = control;
  // Read before the grant is cleared below, since the interrupt still needs its chat.
  const grant = control.grant.current;
  const api = job?.api ?? control.ownerApi;
  const interrupted = grant ?? job?.notification;
  // A block left by a failed stop counts too, so a second try that succeeds returns true.
  const wasActive = Boolean(job || grant || activity.current || runtime.active || control.isBlocked);

  control.isBlocked = true;
  if (grant) stoppedRuns.add(grant.runId);
  if (job) stoppedRuns.add(job.notification.runId);
  log.info("Stopping Computer Use control", {
    activeRequestCount: job ? 1 : 0,
    activeGrantCount: grant ? 1 : 0,
    hasActiveConnection: runtime.active,
  });
  control.grant.clear();
  if (job) {
    job.cancelRequested = true;
    job.abort.abort();
  }
  const driverStopped = runtime.stop();

  if (wasActive) activity.setPhase("stopping");
  const finished = job ? finishStoppedJob(job, execution, clock) : Promise.resolve();
  // A result delivered after 300 ms lets the interrupt follow at once; one that takes 3 seconds is
  // overtaken by it after 1.
  await settledWithin(clock, STOP_GRACE_MS, finished);
  const turnInterrupted = interrupted ? api?.interruptChat(interrupted) : undefined;
  await finished;
  await settledWithin(clock, QUEUE_GRACE_MS, control.queue.whenDrained());
  // Twice: queued work may have opened a connection meanwhile.
  const isConfirmed = (await driverStopped) && (await runtime.stop());
  await turnInterrupted;

  if (!isConfirmed) {
    control.markStopFailure();
    log.error(STOP_FAILED, { hasActiveConnection: runtime.active });
    throw new Error(STOP_FAILED);
  }
  control.isBlocked = false;
  activity.clear();
  log.info("Computer Use control stopped", { hadActiveRequest: job !== null });
  return wasActive;
}

/** The assistant learns what became of its request. Never rejects. */
async function finishStoppedJob(
  job: AcceptedJob,
  execution: StopOptions["execution"],
  clock: HostClock,
): Promise<void> {
  const { notification, executionToken, api } = job;
  if (executionToken !== null) {
    // A result that was on its way when the stop came is sent again, since the abort may have
    // ended that delivery.
    const result = job.result ?? execution.stoppedResult(job);
    try {
      // Without the await a rejection would bypass the catch below.
      return await api.deliver(job, result, { deadline: clock.now() + STOPPED_RESULT_LIMIT_MS });
    } catch (error) {
      api.logFailure(notification, "result", error);
    }
  }
  job.retainReplayGuard = !(await api.cancel(notification, "user_stop", executionToken));
}
