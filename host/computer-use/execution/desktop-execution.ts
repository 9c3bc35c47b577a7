/*
 * Takes a claimed request through its checks, the driver and an optional look afterwards, and
 * turns the outcome into a result for the assistant. Null in place of a result means that the job
 * was cancelled or has no grant for the desktop. The job carries the state between the steps:
 * readOnly, wasDispatched and actionResult record what is known of the action, while
 * cancelRequested can change during a wait and is therefore read again after several of them. A
 * failure after the dispatch counts as uncertain unless the operation only reads.
 */
import type { ComputerUseOperation, ComputerUseRequest, ComputerUseResult } from "@/api/types";
import {
  ComputerUseActionInterruptedError,
  type DriverConnection,
  type DriverRuntime,
} from "@/host/computer-use/driver/driver-connection";
import type { ComputerUseAccess } from "@/host/computer-use/driver/settings/computer-use-access";
import type { ComputerUseJob } from "@/host/computer-use/service/computer-use-job";
import type {
  ControlOverlay,
  ExecutionControl,
  RequestExecution,
} from "@/host/computer-use/service/computer-use-neighbours";
import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import { untilAborted } from "@/host/platform/time-limit";
import { accountScopeOf } from "@/shared/computer-use/account-scope";
import { MINUTE_MS } from "@/shared/durations";
import { captureAfter } from "./captures/capture-after";
import { callOperation } from "./operations/call-operation";
import { areDesktopCoordinates, hasDesktopScreenshot } from "./operations/desktop-coordinates";
import { isWithheld } from "./operations/withheld-operations";
import { missingPermission } from "./requests/missing-permission";
import { INCOMPLETE_REQUEST, validateComputerUseRequest } from "./requests/validate-computer-use-request";
import { catalogResult } from "./results/catalog-result";
import { expiredResult, failedResult, unavailableOperation, uncertainResult } from "./results/failed-result";
import { replacementResult } from "./results/replacement-result";
import { stoppedResult } from "./results/stopped-result";

export interface DesktopExecutionOptions {
  readonly control: ExecutionControl;
  readonly runtime: Pick<DriverRuntime, "get">;
  readonly access: Pick<ComputerUseAccess, "permissionStatus" | "isRestartPending" | "screenCapture">;
  readonly overlay: Pick<ControlOverlay, "ensureReady" | "setPreview">;
  /**
   * Asked anew for each request that is well formed. Without a user the request is refused.
   */
  readonly activeUserId: () => string | undefined;
  readonly clock: HostClock;
  readonly log: Log;
}

/** Enough to type a long text. */
const ARGUMENTS_LIMIT_BYTES = 256 * 1024;

/**
 * Holds even if the service allows more. With 30 seconds to the deadline an action gets 20 after
 * the margin; with five minutes it gets this one minute.
 */
const LONGEST_ACTION_MS = MINUTE_MS;
/** With less time than that, an action would only be cut off. */
const SHORTEST_ACTION_MS = 1000;
/** Of the time that the service allows: to end a driver that hangs, and to hand the result over. */
const SAFETY_MARGIN_MS = 10_000;

/** An action that passed every check. */
interface CheckedAction {
  readonly job: ComputerUseJob;
  readonly driver: DriverConnection;
  /**
   * The arguments are an empty object if the request had none.
   */
  readonly operation: Required<ComputerUseOperation>;
  /**
   * Neither withheld nor able to change anything, by the driver's own account.
   */
  readonly capture: ComputerUseOperation | undefined;
  /** In milliseconds since 1970. */
  readonly deadline: number;
}

/** Checks what a chat wants of the desktop, has the driver do it and tells the assistant how it went. */
export class DesktopExecution implements RequestExecution {
  readonly #options: DesktopExecutionOptions;

  constructor(options: DesktopExecutionOptions) {
    this.#options = options;
  }

  async executeClaimedRequest(
    job: ComputerUseJob,
    request: ComputerUseRequest,
    deadline: number,
  ): Promise<ComputerUseResult | null> {
    const { control, clock } = this.#options;
    // These checks need only the request and the signed-in user, so they come before the
    // cancellation is watched.
    const refusal = this.#refuse(request);
    if (refusal) return refusal;
    const monitor = new AbortController();
    const monitoring = control.monitorCancellation(job, monitor.signal);
    try {
      if (clock.now() >= deadline) return expiredResult();
      if (request.request_type === "catalog") return await this.#readCatalogue(job);
      return await this.#checkAction(job, request, deadline);
    } finally {
      // The signal has to go first: waiting for a watch that wasn't told to end could hold up the
      // result. This also runs when a step above throws.
      monitor.abort();
      await monitoring;
    }
  }

  stoppedResult = stoppedResult;

  unavailableResult(): ComputerUseResult {
    return failedResult("computer_use_unavailable", "Korvel could not start Computer Use on this computer.");
  }

  replacementResult = replacementResult;

  #refuse(request: ComputerUseRequest): ComputerUseResult | null {
    const fault = validateComputerUseRequest(request);
    if (fault) return failedResult("invalid_computer_use_request", fault);
    const userId = this.#options.activeUserId();
    if (userId === undefined || request.account_scope !== accountScopeOf(userId)) {
      return failedResult(
        "local_account_scope_mismatch",
        "The Computer Use action no longer belongs to the signed-in desktop account.",
      );
    }
    // The arguments of the action and of the look are measured together, as one JSON text, so they
    // share a single limit.
    const args = JSON.stringify([request.arguments ?? {}, request.capture_after?.arguments ?? null]);
    // Counts bytes and not characters. A text of 200,000 times "ü" has 400,000 bytes in UTF-8 and
    // is refused.
    if (Buffer.byteLength(args) <= ARGUMENTS_LIMIT_BYTES) return null;
    return failedResult("arguments_too_large", "The Computer Use action is too large.");
  }

  async #readCatalogue(job: ComputerUseJob): Promise<ComputerUseResult> {
    const { catalogue } = await this.#options.runtime.get(job.abort.signal);
    job.readOnly = true;
    this.#options.log.info("Returning the live Cua operation catalog", {
      requestId: job.notification.requestId,
      driverVersion: catalogue.version,
      toolCount: catalogue.tools.length,
    });
    return catalogResult(catalogue);
  }

  async #checkAction(
    job: ComputerUseJob,
    { action, arguments: args = {}, capture_after: capture }: ComputerUseRequest,
    deadline: number,
  ): Promise<ComputerUseResult | null> {
    const { control, access, runtime, clock, log } = this.#options;
    if (!action) return failedResult("invalid_computer_use_request", INCOMPLETE_REQUEST);
    // Comes before the driver is asked for, so a request without the permissions never gets that
    // far.
    const permission = await missingPermission(access, () => control.verifyScreenCapture(job.abort.signal));
    if (permission) return failedResult("operating_system_permission_required", permission);
    if (isWithheld(action)) return unavailableOperation(action);

    const driver = await runtime.get(job.abort.signal);
    // The driver knows which operations merely read. #explainFailure relies on this to tell a
    // plain failure from an uncertain one.
    job.readOnly = driver.isReadOnly(action);
    // The stop may have come while the driver was being fetched.
    if (job.cancelRequested) return null;
    if (areDesktopCoordinates(args) && !hasDesktopScreenshot(driver)) {
      return failedResult(
        "desktop_capture_required",
        "Desktop coordinates must come from a desktop screenshot taken in this Computer Use session, and this session has none. Call get_desktop_state, then use coordinates from that screenshot.",
      );
    }
    if (capture && isWithheld(capture.action)) return unavailableOperation(capture.action);
    if (capture && !driver.isReadOnly(capture.action)) {
      return failedResult(
        "capture_after_not_read_only",
        `The capture_after operation must be read-only; ${capture.action} is not. Use an observation such as get_window_state or verify_state.`,
      );
    }
    // Nothing is announced as running before this point, so a refused request leaves no activity
    // behind.
    control.setActivity({ action, phase: "running", startedAt: clock.now() });
    log.info("Executing a Computer Use action", { requestId: job.notification.requestId, action });
    return this.#carryOut({ job, driver, operation: { action, arguments: args }, capture, deadline });
  }

  /** For as long as the job and the service's time allow. */
  async #carryOut(checked: CheckedAction): Promise<ComputerUseResult | null> {
    const { job, deadline } = checked;
    const { clock } = this.#options;
    if (job.cancelRequested) return null;
    // With 10,500 ms to the deadline only 500 remain after the margin. That is under
    // SHORTEST_ACTION_MS, so the action is refused without being started.
    const remainingMs = deadline - clock.now() - SAFETY_MARGIN_MS;
    if (remainingMs < SHORTEST_ACTION_MS) return expiredResult();

    const limit = new AbortController();
    const cancelLimit = clock.after(Math.min(LONGEST_ACTION_MS, remainingMs), () => {
      limit.abort(new DOMException("It took too long.", "TimeoutError"));
    });
    try {
      // The await matters. Without it a rejection would get past the catch, and the finally block
      // would call off the time limit while the action still runs.
      return await this.#dispatch(checked, AbortSignal.any([job.abort.signal, limit.signal]));
    } catch (error) {
      // After a stop the error is usually just its consequence, so it isn't explained and the
      // driver isn't stopped from here.
      return job.cancelRequested ? null : await this.#explainFailure(checked, error);
    } finally {
      cancelLimit();
    }
  }

  async #dispatch(
    { job, driver, operation, capture }: CheckedAction,
    signal: AbortSignal,
  ): Promise<ComputerUseResult | null> {
    const { control, overlay, clock } = this.#options;
    const isOverlayReady = await untilAborted(overlay.ensureReady(), signal);
    if (job.cancelRequested) return null;
    if (!isOverlayReady) {
      return failedResult(
        "computer_use_overlay_unavailable",
        "Korvel could not prepare the Computer Use preview.",
      );
    }
    // Checked last, with no wait between this and the dispatch, because the grant could be gone
    // after the wait for the overlay.
    if (!control.ensureChatGrant(job)) return null;

    // Set before the call and not after it: a call that fails midway may already have had its
    // effect, and #explainFailure goes by this flag.
    job.wasDispatched = true;
    let result = await callOperation(driver, operation.action, operation.arguments, signal);
    if (capture && !result.is_error) {
      // Has to be there before the look, which reads from it the process of a launched app and
      // whether the effect was confirmed.
      job.actionResult = result;
      const stopDriver = () => control.stopDriver();
      // A look that fails comes back as a failed result of its own and goes under capture, so
      // is_error still speaks of the action alone.
      const seen = await captureAfter({ driver, job, signal, clock, stopDriver }, capture);
      // The action's pictures give way only if the look brought one; otherwise they stay.
      result = { ...result, images: seen.images.length > 0 ? [] : result.images, capture: seen };
    }
    // A job that was stopped during the call or the look must not change the preview any more.
    if (job.cancelRequested) return null;
    const preview = result.capture?.images[0] ?? result.images[0];
    if (preview) overlay.setPreview(preview);
    return result;
  }

  /** What may have changed something is never called a plain failure: the assistant would simply try again. */
  async #explainFailure({ job, deadline }: CheckedAction, error: unknown): Promise<ComputerUseResult> {
    const { control, clock, log } = this.#options;
    const isNotStarted =
      error instanceof ComputerUseActionInterruptedError && error.completion === "not_started";
    // Takes back what #dispatch noted, since the driver reports that nothing was begun. Even a
    // click then ends as a plain failure, which may be tried again.
    if (isNotStarted) job.wasDispatched = false;
    const { requestId } = job.notification;
    log.warn("A Computer Use action failed", { requestId, action: job.action, error });
    await control.stopDriver();

    if (job.wasDispatched && !job.readOnly) {
      return uncertainResult(
        "computer_use_outcome_uncertain",
        "The action may have completed, but Korvel could not confirm the outcome. Observe the current state before deciding whether to retry.",
      );
    }
    // The clock is read after the driver was stopped, as that may have used up the time that was
    // left.
    if (!job.wasDispatched && clock.now() >= deadline) return expiredResult();
    const text = isNotStarted ? "The Computer Use action did not start." : "The Computer Use action failed.";
    return failedResult("computer_use_failed", text);
  }
}
