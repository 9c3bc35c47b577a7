/*
 * Fits the update framework to the common channel interface for Windows packages. The constructor
 * connects the framework's events to `events`, `prepareUpdate` hands over the address, and the
 * download and install calls go straight through. The channel keeps no state of its own about an
 * offer.
 */
import type { Log } from "@/host/logging/log";
import type { Emitter } from "@/host/platform/events";
import type { UpdateFramework } from "@/host/platform/platform";
import type { VersionInfo } from "@/shared/bridge/payloads/updates";
import { MINUTE_MS } from "@/shared/durations";
import { followFramework } from "./follow-framework";
import type { UpdateChannel, UpdateEvents } from "./update-channel";

/** Updates of the package that Windows itself registers. */
export class MsixChannel implements UpdateChannel {
  readonly events: Emitter<UpdateEvents>;
  readonly downloadTimeoutMs = 15 * MINUTE_MS;
  readonly #framework: UpdateFramework;

  constructor(events: Emitter<UpdateEvents>, framework: UpdateFramework, log: Log) {
    this.events = events;
    this.#framework = framework;
    followFramework(framework, events);
    framework.on("before-quit-for-update", () =>
      log.info("MSIX update registration starting, app will be shut down"),
    );
  }

  /**
   * There is nothing to wait for here, so the first check may run at once.
   */
  async setup(): Promise<void> {}

  prepareUpdate({ availableUpdateUrl }: VersionInfo): boolean {
    // An offer without an address leaves the framework's earlier address as it was.
    if (!availableUpdateUrl) return false;
    this.#framework.setFeedAddress(availableUpdateUrl);
    return true;
  }

  /**
   * Read back from the framework, so there is no second flag to keep in step.
   */
  hasPreparedUpdate = () => this.#framework.feedAddress() !== "";
  startDownload = () => this.#framework.checkForUpdates();
  quitAndInstall = () => this.#framework.quitAndInstall();
}
