import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import { withinLimit } from "@/host/platform/time-limit";
import type { DriverAnswer, DriverCatalogue, DriverConnection, JsonObject } from "../driver-connection";
import type { DriverWorker } from "../worker/driver-worker";

export interface OpenDriverOptions {
  readonly worker: DriverWorker;
  readonly catalogue: DriverCatalogue;
  readonly clock: HostClock;
  readonly log: Log;
}

const SHUTDOWN_LIMIT_MS = 5000;

/** A driver that has shown who it is. */
export class OpenDriver implements DriverConnection {
  readonly catalogue: DriverCatalogue;
  readonly #options: OpenDriverOptions;
  readonly #readOnly: ReadonlySet<string>;
  #closing: Promise<boolean> | undefined;

  constructor(options: OpenDriverOptions) {
    this.#options = options;
    this.catalogue = options.catalogue;
    const readOnly = options.catalogue.tools.filter(({ annotations }) => annotations?.readOnlyHint === true);
    this.#readOnly = new Set(readOnly.map(({ name }) => name));
  }

  isReadOnly = (name: string) => this.#readOnly.has(name);

  async callTool(name: string, args: JsonObject, signal: AbortSignal): Promise<DriverAnswer> {
    signal.throwIfAborted();
    return this.#options.worker.callTool(name, JSON.stringify(args), signal);
  }

  /** True once the driver has ended. Callers share one attempt; after one that failed the next tries again. */
  close(): Promise<boolean> {
    this.#closing ??= this.#shutDown().finally(() => {
      this.#closing = undefined;
    });
    return this.#closing;
  }

  async #shutDown(): Promise<boolean> {
    const { worker, clock, log } = this.#options;
    try {
      await withinLimit({ clock, ms: SHUTDOWN_LIMIT_MS }, () => worker.shutdown());
      worker.release();
      return true;
    } catch (error) {
      log.warn("Could not stop the Cua Driver runtime", { error });
      return false;
    }
  }
}

/** Leaves nothing running of a driver that wasn't taken, whatever it answers. */
export async function endFailedDriver(worker: DriverWorker, clock: HostClock): Promise<void> {
  try {
    await withinLimit({ clock, ms: SHUTDOWN_LIMIT_MS }, () => worker.shutdown());
  } catch {
    // It is ended below.
  }
  worker.release();
}
