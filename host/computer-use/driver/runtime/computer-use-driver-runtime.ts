/*
 * Starts the private driver process on demand, makes sure it is the expected one, shares it among
 * callers and ends it. `get` hands out the open driver or joins the start under way; a start goes
 * through `#connect`, which creates the worker, has `#identify` check it and then keeps it in
 * `#open`. `stop` first ends a start and then closes what is open. The two fields `#start` and
 * `#open` are all the state, and a driver leaves `#open` only when its end is certain.
 */
import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import { untilAborted, withinLimit } from "@/host/platform/time-limit";
import { HOUR_MS, MINUTE_MS } from "@/shared/durations";
import type { DriverConnection, DriverRuntime } from "../driver-connection";
import { DRIVER_VERSION } from "../worker/driver-version";
import type { DriverModule, DriverWorker, WorkerMetadata, WorkerOptions } from "../worker/driver-worker";
import { readDriverTools } from "./driver-catalogue";
import { endFailedDriver, OpenDriver } from "./open-driver";

export interface DriverRuntimeOptions {
  /** Loaded when the first connection starts: most clients never need it. */
  readonly loadDriver: () => Promise<DriverModule>;
  readonly clock: HostClock;
  readonly log: Log;
  readonly ownProcessId?: number;
}

/**
 * Given to the worker's creation, and then to the metadata and the catalogue request in turn.
 */
const START_LIMIT_MS = 10_000;
const CAPTURE_LIMIT_MS = 10_000;

const WORKER_OPTIONS: WorkerOptions = {
  hostApplication: "com.korvel.korvel",
  startLimitMs: START_LIMIT_MS,
  session: { permissionMode: "standard", limitMs: HOUR_MS, idleLimitMs: 10 * MINUTE_MS },
};

interface Start {
  /**
   * Ends the start itself, for everyone; a caller's own signal ends just that caller's wait.
   */
  readonly abort: AbortController;
  readonly driver: Promise<OpenDriver>;
}

/** Keeps at most one driver running, and knows until its end is confirmed that it may still act. */
export class ComputerUseDriverRuntime implements DriverRuntime {
  readonly #options: DriverRuntimeOptions;
  /**
   * Set from the first `get` until the start has succeeded or failed.
   */
  #start: Start | undefined;
  /**
   * Set once the identity is checked, and kept after a close that wasn't confirmed, so that a
   * later stop can try again.
   */
  #open: OpenDriver | undefined;

  constructor(options: DriverRuntimeOptions) {
    this.#options = options;
  }

  get active(): boolean {
    return this.#start !== undefined || this.#open !== undefined;
  }

  async get(signal: AbortSignal): Promise<DriverConnection> {
    signal.throwIfAborted();
    if (this.#open) return this.#open;
    // No await lies between the check and this assignment, so callers that come together share one
    // start and no second driver arises.
    this.#start ??= this.#begin();
    return untilAborted(this.#start.driver, signal);
  }

  async stop(): Promise<boolean> {
    const start = this.#start;
    start?.abort.abort(new Error("Computer Use was stopped while it started"));
    // A start that was ended may have left a driver that doesn't close.
    await start?.driver.catch(() => undefined);
    // Read only now, because the start awaited above may have opened a driver before it failed.
    const open = this.#open;
    if (!open) return true;
    const isConfirmed = await open.close();
    if (isConfirmed) this.#forget(open);
    return isConfirmed;
  }

  async verifyScreenCapture(signal: AbortSignal): Promise<boolean> {
    // A driver that already runs is ended first, so the picture comes from a fresh one.
    await this.#stopOrFail();
    try {
      return await withinLimit(
        { clock: this.#options.clock, ms: CAPTURE_LIMIT_MS, signal },
        async (captureSignal) => {
          // The start takes its time from the same ten seconds as the picture.
          const driver = await this.get(captureSignal);
          const { isError, images } = await driver.callTool("get_desktop_state", {}, captureSignal);
          return !isError && images.length > 0;
        },
      );
    } finally {
      // Runs after a failure as well. If this stop isn't confirmed, its error takes the place of
      // the result.
      await this.#stopOrFail();
    }
  }

  async #stopOrFail(): Promise<void> {
    if (!(await this.stop())) throw new Error("Could not stop the Cua Driver runtime");
  }

  #begin(): Start {
    const abort = new AbortController();
    // The callback runs at the earliest in a later microtask, after `get` has stored the start, so
    // it can't clear the field too soon.
    const driver = this.#connect(abort.signal).finally(() => {
      this.#start = undefined;
    });
    // Whoever asked may have stopped waiting.
    driver.catch(() => {});
    return { abort, driver };
  }

  async #connect(signal: AbortSignal): Promise<OpenDriver> {
    const { loadDriver, log } = this.#options;
    const driverModule = await loadDriver();
    // A stop during loading ends the start here, before any process exists.
    signal.throwIfAborted();
    const worker = await driverModule.createPrivateWorker(WORKER_OPTIONS, signal);
    const driver = await this.#identify(worker, signal);
    // Stored before the abort check below, so that a driver which then refuses to close stays
    // known.
    this.#open = driver;
    void worker.ended.then(() => this.#forget(driver));
    // A stop may come just as the identity check succeeds. Without this test the start would still
    // hand out a driver.
    if (signal.aborted) {
      if (await driver.close()) this.#forget(driver);
      throw signal.reason;
    }
    const { version, tools } = driver.catalogue;
    log.info("Computer Use SDK runtime started", { driverVersion: version, toolCount: tools.length });
    return driver;
  }

  /** Nobody else's driver, and no other version, may work this desktop. */
  async #identify(worker: DriverWorker, signal: AbortSignal): Promise<OpenDriver> {
    const { clock, log } = this.#options;
    try {
      const limit = { clock, ms: START_LIMIT_MS, signal };
      const metadata = await withinLimit(limit, () => worker.metadata());
      // Checked before the catalogue is asked for, so a foreign driver is ended without further
      // requests.
      if (!this.#isOwnDriver(worker, metadata)) {
        throw new Error("The private Cua Driver identity does not match the packaged runtime");
      }
      const tools = readDriverTools(await withinLimit(limit, () => worker.catalogueJson()));
      return new OpenDriver({ worker, catalogue: { version: metadata.driverVersion, tools }, clock, log });
    } catch (error) {
      // The worker isn't in `#open` yet, so no later stop could reach it: it has to be ended here
      // before the error goes on.
      await endFailedDriver(worker, clock);
      throw error;
    }
  }

  /**
   * A process id equal to the host's means that the driver runs inside the host and not in a
   * process of its own, so it is refused.
   */
  #isOwnDriver(worker: DriverWorker, { isEmbedded, processId, driverVersion }: WorkerMetadata): boolean {
    const { ownProcessId = process.pid } = this.#options;
    return (
      worker.executionMode === "private-worker" &&
      isEmbedded &&
      processId > 0 &&
      processId !== ownProcessId &&
      driverVersion === DRIVER_VERSION
    );
  }

  #forget(driver: OpenDriver): void {
    // The end of an old driver may be reported after a new one has opened; the comparison keeps
    // the new one in place.
    if (this.#open === driver) this.#open = undefined;
  }
}
