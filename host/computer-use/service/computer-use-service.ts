/*
 * Decides which request may work the desktop and carries the accepted one from its notification to
 * its end. A notification is checked, then refused or made the active job, which takes its turn on
 * the queue to be claimed, executed and delivered before `#finish` tidies up. Jobs, permission
 * requests and stops share one `ControlState`, with its grant, block and activity. A stop works
 * beside the queue instead of in it, because it has to end the operation that holds the turn.
 * After a shutdown requests are refused until `resumeAfterShutdown`.
 */
import { randomUUID } from "node:crypto";
import type { ComputerUseNotification } from "@/api/types";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { DriverRuntime } from "@/host/computer-use/driver/driver-connection";
import type {
  ComputerUseAccess,
  ComputerUsePermission,
  DesktopControl,
  PermissionRequests,
} from "@/host/computer-use/driver/settings/computer-use-access";
import type { ComputerUseActivity, ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";
import { MINUTE_MS } from "@/shared/durations";
import { Activity } from "./activity";
import { ChatGrant } from "./chat-grant";
import { ComputerUseApi, type ComputerUseApiOptions } from "./computer-use-api";
import { type ComputerUseJob, createJob } from "./computer-use-job";
import type { ControlOverlay, ExecutionControl, RequestExecution } from "./computer-use-neighbours";
import { type AcceptedJob, ControlState } from "./control-state";
import { executeJob, type JobOutcome } from "./job-run";
import { isId, isNotification } from "./notification-form";
import { performStop } from "./stop-control";

export interface ComputerUseServiceOptions extends Omit<ComputerUseApiOptions, "clientInstanceId"> {
  readonly bridge: Pick<HostBridge, "sendToAllAppWindows">;
  readonly runtime: DriverRuntime;
  readonly access: Pick<
    ComputerUseAccess,
    "isComputerUseEnabled" | "setComputerUseEnabled" | "checkScreenRecordingAtStart"
  >;
  readonly overlay: ControlOverlay;
  readonly menuBarTray: { setComputerUseActivity(activity: ComputerUseActivity | null): void };
  readonly createPermissionRequests: (control: DesktopControl) => PermissionRequests;
  readonly createExecution: (control: ExecutionControl) => RequestExecution;
}

/** How long a request that may still be open at the service can't run here again. */
const REPLAY_GUARD_MS = 5 * MINUTE_MS;

/** Lets one chat at a time work the desktop, for as long as the user lets it. */
export class ComputerUseService {
  readonly #options: ComputerUseServiceOptions;
  readonly #apiOptions: ComputerUseApiOptions;
  readonly #control: ControlState;
  readonly #execution: RequestExecution;
  readonly #permissions: PermissionRequests;
  /** The handling of each request that is in hand, by its id. */
  readonly #requests = new Map<string, Promise<void>>();
  #stopping: Promise<boolean> | undefined;
  #shutdown: Promise<void> | undefined;
  #isShuttingDown = false;

  constructor(options: ComputerUseServiceOptions) {
    this.#options = options;
    this.#apiOptions = { ...options, clientInstanceId: randomUUID() };
    const { clock, log, runtime } = options;
    const grant = new ChatGrant({ clock, log, onExpired: () => void this.#stopExpired() });
    this.#control = new ControlState(
      runtime,
      grant,
      new Activity(clock, (activity) => this.#announce(activity)),
    );
    // Both controls read `#control` while they are built, so it has to be set first.
    this.#permissions = options.createPermissionRequests(this.#controlForPermissions());
    this.#execution = options.createExecution(this.#controlForExecution());
  }

  /** The same promise for a request that is in hand already. It rejects when the handling went wrong. */
  handleNotification(notification: ComputerUseNotification): Promise<void> {
    if (!isNotification(notification)) {
      return Promise.reject(new Error("The Computer Use notification is incomplete"));
    }
    const { requestId, runId } = notification;
    // Looked up before anything is refused: a repeated request would otherwise find itself as the
    // busy job and be cancelled.
    const inHand = this.#requests.get(requestId);
    if (inHand) return inHand;

    // Made anew for each request and kept with it, so that a later stop speaks for the account
    // that the chat belonged to.
    const api = new ComputerUseApi(this.#apiOptions);
    if (this.#refuses(notification)) {
      const reason = this.#control.stoppedRuns.has(runId) ? "user_stop" : "desktop_unavailable";
      return this.#remember(requestId, async () => {
        await api.cancel(notification, reason);
      });
    }
    const job: AcceptedJob = { ...createJob(notification, this.#options.clock.now()), api };
    // Set before the queue gives the job its turn, so that a notification arriving in the meantime
    // already finds the client busy.
    this.#control.activeJob = job;
    this.#control.ownerApi = api;
    return this.#remember(
      requestId,
      () => this.#control.queue.enqueue(() => this.#run(job)),
      () => job.retainReplayGuard,
    );
  }

  getActivity(): ComputerUseActivity | null {
    return this.#control.activity.current;
  }

  /** The turn is over, and with it the control that its chat had. */
  async settleTurn(chatId: string, runId: string): Promise<void> {
    if (!isId(chatId) || !isId(runId)) throw new Error("The settled Computer Use turn is unknown");
    const { grant, queue, stoppedRuns } = this.#control;
    // Forgotten even when the chat has no grant: a stopped turn that is over needs no more
    // refusing.
    stoppedRuns.delete(runId);
    // Takes its turn behind a running job, so that the driver isn't closed in the middle of its
    // operation.
    await queue.enqueue(async () => {
      if (!grant.belongsTo(chatId)) return;
      grant.clear();
      if (!(await this.#control.stopDriver())) {
        throw new Error("Could not confirm settled Computer Use connection revocation");
      }
      this.#control.restoreReadyActivity();
    });
  }

  /** True when there was something to stop. Rejects while nobody confirms that the control ended. */
  async stop(): Promise<boolean> {
    this.#permissions.abort();
    return this.stopControl();
  }

  /**
   * Leaves the permission requests alone, unlike `stop`, so they can call it without being aborted
   * by it. Callers that come during a stop share its promise; once that settles, a failed stop can
   * be tried again.
   */
  stopControl(): Promise<boolean> {
    const { clock, log } = this.#options;
    this.#stopping ??= performStop({
      control: this.#control,
      execution: this.#execution,
      clock,
      log,
    }).finally(() => {
      this.#stopping = undefined;
    });
    return this.#stopping;
  }

  async setEnabled(enabled: boolean): Promise<ComputerUseSettings> {
    // When the stop rejects, the setting stays as it was.
    if (!enabled) await this.stop();
    return this.#options.access.setComputerUseEnabled(enabled);
  }

  requestPermission(permission: ComputerUsePermission): Promise<ComputerUseSettings> {
    return this.#permissions.requestPermission(permission);
  }

  verifyScreenCapture(signal: AbortSignal): Promise<boolean> {
    return this.#permissions.verifyScreenCapture(signal);
  }

  checkPermissionsAtStart(): void {
    this.#options.access.checkScreenRecordingAtStart();
  }

  /** Resolves only once the control has verifiably ended. Nothing begins until `resumeAfterShutdown`. */
  shutdown(): Promise<void> {
    // Set before the stop begins and left on even when the stop fails, so no request slips in
    // between.
    this.#isShuttingDown = true;
    this.#shutdown ??= this.#stopForShutdown();
    return this.#shutdown;
  }

  resumeAfterShutdown(): void {
    if (this.#shutdown) throw new Error("Computer Use shutdown is still in progress");
    this.#isShuttingDown = false;
  }

  async #stopForShutdown(): Promise<void> {
    try {
      await this.stop();
    } finally {
      this.#requests.clear();
      this.#shutdown = undefined;
    }
  }

  async #stopExpired(): Promise<void> {
    try {
      await this.stop();
    } catch (error) {
      this.#options.log.error("Failed to revoke expired Computer Use ownership", error);
    }
  }

  /**
   * A job whose result is there no longer counts as busy, so the same chat's next request can join
   * the queue while that result is still being delivered.
   */
  #refuses({ chatId, runId }: ComputerUseNotification): boolean {
    const { activeJob, grant, isBlocked, stoppedRuns } = this.#control;
    const isBusy = activeJob !== null && activeJob.result === null;
    const isTaken = grant.current !== null && !grant.belongsTo(chatId);
    const isOff = !this.#options.access.isComputerUseEnabled() || this.#isShuttingDown;
    return isOff || isBlocked || stoppedRuns.has(runId) || isBusy || isTaken;
  }

  #remember(
    requestId: string,
    handle: () => Promise<void>,
    isToBeRemembered: () => boolean = () => false,
  ): Promise<void> {
    const handling = handle().finally(() => {
      // Removes only its own entry. A shutdown clears the map, so the id may belong to a newer
      // handling by then, which an old timer must not forget.
      const forget = () => {
        if (this.#requests.get(requestId) === handling) this.#requests.delete(requestId);
      };
      // With the guard the settled promise stays for 5 minutes: an offer after 2 minutes gets it
      // back and runs nothing, one after 6 is treated as new.
      if (isToBeRemembered()) this.#options.clock.after(REPLAY_GUARD_MS, forget);
      else forget();
    });
    this.#requests.set(requestId, handling);
    return handling;
  }

  async #run(job: AcceptedJob): Promise<void> {
    const { log } = this.#options;
    // Stays `failed` when the run throws; the error still reaches whoever awaits the notification.
    let outcome: JobOutcome | "failed" = "failed";
    try {
      outcome = await executeJob(job, { control: this.#control, execution: this.#execution, log });
    } finally {
      await this.#finish(job, outcome);
    }
  }

  /** Has its turn on the queue still: the next request may open a connection of its own. */
  async #finish(job: AcceptedJob, outcome: string): Promise<void> {
    const { clock, log } = this.#options;
    const control = this.#control;
    job.abort.abort();
    // A newer request may have taken this place during the delivery, and must not be cleared.
    if (control.activeJob === job) control.activeJob = null;
    // The connection is kept between requests only for a chat with a grant; a job that ends
    // without one closes it.
    if (!control.grant.current) await control.stopDriver();
    log.info("Computer Use request finished", {
      requestId: job.notification.requestId,
      action: job.action,
      outcome,
      errorCode: job.result?.error_code ?? null,
      wasDispatched: job.wasDispatched,
      durationMs: Math.max(0, clock.now() - job.receivedAt),
    });
    if (job.action !== null) control.restoreReadyActivity();
  }

  #announce(activity: ComputerUseActivity | null): void {
    const { menuBarTray, overlay, bridge } = this.#options;
    menuBarTray.setComputerUseActivity(activity);
    overlay.update(activity, () => this.stop());
    bridge.sendToAllAppWindows("computer-use:activity-changed", activity);
  }

  #controlForExecution(): ExecutionControl {
    const control = this.#control;
    return {
      ensureChatGrant: (job) => control.grant.ensureChatGrant(job),
      setActivity(activity) {
        // What a stop shows isn't for a job to take back.
        if (!control.isBlocked) control.activity.set(activity);
      },
      monitorCancellation: async (job: ComputerUseJob, signal) => {
        // Jobs reach the execution without their API in the type, so it is taken from the active
        // job, after a check that this is the same one.
        if (control.activeJob === job) await control.activeJob.api.monitorCancellation(job, signal);
      },
      // The execution already has the queue's turn; an operation that it enqueued and awaited
      // there would wait for itself.
      verifyScreenCapture: (signal) => this.#permissions.verifyScreenCaptureNow(signal),
      async stopDriver() {
        await control.stopDriver();
      },
    };
  }

  #controlForPermissions(): DesktopControl {
    const control = this.#control;
    const isShuttingDown = () => this.#isShuttingDown;
    return {
      enqueue: (operation) => control.queue.enqueue(operation),
      stopControl: () => this.stopControl(),
      markStopFailure: () => control.markStopFailure(),
      // Read at each access: a plain property would keep the value from the moment the object was
      // built. The arrow function above is needed because `this` in the getter is the returned
      // object.
      get isShuttingDown() {
        return isShuttingDown();
      },
    };
  }
}
