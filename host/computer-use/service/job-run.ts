/*
 * Takes one accepted job through claim, execution and delivery, and answers how it ended. A stop
 * or a cancellation can come during these waits, so `cancelRequested` is looked at again after
 * them. The execution token is stored on the job right after the claim, because giving the request
 * back later, here or in a stop, passes it along. A claimed job whose result can't be delivered is
 * given back, unless it was cancelled meanwhile.
 */
import type { ComputerUseResult } from "@/api/types";
import type { Log } from "@/host/logging/log";
import { type Claim, ExchangeError } from "./computer-use-api";
import type { RequestExecution } from "./computer-use-neighbours";
import type { AcceptedJob, ControlState } from "./control-state";

export interface JobRunOptions {
  readonly control: ControlState;
  readonly execution: RequestExecution;
  readonly log: Log;
}

/** How a request ended, for the log. */
export type JobOutcome = "delivered" | "cancelled" | "not_available" | "not_claimed" | "not_delivered";

/** Claims a request, has it carried out and hands the result over. Rejects only when a lost grant can't be revoked. */
export async function executeJob(job: AcceptedJob, options: JobRunOptions): Promise<JobOutcome> {
  const { control, log } = options;
  const { chatId, runId, requestId } = job.notification;
  // Stopped while it waited for its turn; the stop gives it back itself.
  if (job.cancelRequested) return "cancelled";
  // Accepted before the desktop was blocked, for example by a settled turn whose driver didn't
  // confirm its end.
  if (control.isBlocked) {
    job.cancelRequested = true;
    await giveBack(job);
    return "cancelled";
  }

  let claim: Claim | null;
  try {
    claim = await job.api.claim(job.notification, job.abort.signal);
  } catch (error) {
    if (job.cancelRequested) return "cancelled";
    job.api.logFailure(job.notification, "claim", error);
    await giveBack(job);
    return "not_claimed";
  }
  // Another client may have it, as with status 409, so there is nothing to give back.
  if (!claim) {
    log.info("Computer Use request was not available to claim", { requestId });
    return "not_available";
  }
  job.action = claim.request.action ?? null;
  job.executionToken = claim.request.execution_token;
  control.grant.passToRun(chatId, runId);

  // Once this isn't null, the job no longer counts as busy and the chat's next request is
  // accepted.
  job.result = await execute(job, claim, options);
  if (job.cancelRequested) {
    // A stop by the user answers for the job itself.
    if (!control.isBlocked) await giveBack(job);
    await revokeOwnership(job, control);
    return "cancelled";
  }
  if (!job.result) return "cancelled";
  return deliver(job, job.result, claim.deadline, options);
}

async function execute(
  job: AcceptedJob,
  { request, deadline }: Claim,
  { execution, log }: JobRunOptions,
): Promise<ComputerUseResult | null> {
  try {
    // Awaited here so that a rejection is caught below and becomes a result that the assistant can
    // read.
    return await execution.executeClaimedRequest(job, request, deadline);
  } catch (error) {
    if (job.cancelRequested) return null;
    const { requestId } = job.notification;
    const message = error instanceof Error ? error.message : String(error);
    log.error("Computer Use execution failed", { requestId, action: job.action, message });
    return execution.unavailableResult();
  }
}

async function deliver(
  job: AcceptedJob,
  result: ComputerUseResult,
  deadline: number,
  { execution }: JobRunOptions,
): Promise<JobOutcome> {
  const until = { deadline, signal: job.abort.signal };
  try {
    await job.api.deliver(job, result, until);
    return "delivered";
  } catch (error) {
    if (job.cancelRequested) return "cancelled";
    job.api.logFailure(job.notification, "result", error);
    // What was done on the desktop is worth telling, even without what the service refused of it.
    const isRefused = job.wasDispatched && error instanceof ExchangeError;
    // After a 413 a shorter result is tried once; a 404 gives null, and the request is given back.
    // Both attempts share one deadline.
    const replacement = isRefused ? execution.replacementResult(result, error.status) : null;
    if (replacement && (await isDelivered(job, replacement, until))) {
      job.result = replacement;
      return "delivered";
    }
  }
  if (job.cancelRequested) return "cancelled";
  // The closing log line then reports no error code from a result that nobody took.
  job.result = null;
  await giveBack(job);
  return "not_delivered";
}

async function isDelivered(
  job: AcceptedJob,
  result: ComputerUseResult,
  until: { readonly deadline: number; readonly signal: AbortSignal },
): Promise<boolean> {
  try {
    await job.api.deliver(job, result, until);
    return true;
  } catch (error) {
    if (!job.cancelRequested) job.api.logFailure(job.notification, "result", error);
    return false;
  }
}

/** Another client may take the request. One that wasn't given back for certain may be offered here once more. */
async function giveBack(job: AcceptedJob): Promise<void> {
  const isConfirmed = await job.api.cancel(job.notification, "desktop_unavailable", job.executionToken);
  job.retainReplayGuard = !isConfirmed;
}

async function revokeOwnership(job: AcceptedJob, control: ControlState): Promise<void> {
  // A stop has cleared the grant already, and then there is nothing left to revoke.
  if (!control.grant.belongsTo(job.notification.chatId)) return;
  control.grant.clear();
  if (!(await control.stopDriver())) throw new Error("Could not confirm cancelled Computer Use revocation");
}
