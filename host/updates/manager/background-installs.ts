/*
 * Waits for a moment when the user is away and then installs the downloaded update. Once
 * scheduled, a timer asks for the current offer on every turn and compares two idle times with
 * their thresholds. It stops by itself when the offer is gone. A failure reported from outside
 * starts a pause, during which no new polling can be scheduled.
 */
import type { Unsubscribe } from "@/host/platform/events";
import type { VersionInfo } from "@/shared/bridge/payloads/updates";
import { HOUR_MS, MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/host-env";
import { collectSquirrelDiagnostics } from "./squirrel-diagnostics";
import type { UpdateManagerOptions } from "./update-checks";

/** Nobody has looked at the main window for so long. */
const IDLE_THRESHOLD_MS = 45 * MINUTE_MS;
/** Nobody has touched the machine for so long. */
const MIN_SYSTEM_IDLE_MS = 2 * MINUTE_MS;
const POLL_PERIOD_MS = 20_000;
/** An install that doesn't take would else be tried again and again. */
const PAUSE_AFTER_FAILURE_MS = 48 * HOUR_MS;

interface BackgroundInstallsOptions
  extends Pick<UpdateManagerOptions, "platform" | "log" | "crashReports" | "mainWindow" | "parts"> {
  /**
   * Asked anew on each turn, so an offer that was withdrawn or has finished downloading is
   * noticed.
   */
  readonly offer: () => VersionInfo | undefined;
  readonly install: () => Promise<void>;
}

/** Installs a downloaded update while the user is away. */
export class BackgroundInstalls {
  readonly #options: BackgroundInstallsOptions;
  #stopPolling: Unsubscribe | undefined;
  /**
   * Clock time at which the pause ends, undefined without one. It is held in memory only.
   */
  #backgroundUpdateDisabledUntil: number | undefined;

  constructor(options: BackgroundInstallsOptions) {
    this.#options = options;
  }

  scheduleBackgroundUpdate(): void {
    // `#stopPolling` doubles as the sign that a timer runs. A second timer would overwrite it, and
    // the first could no longer be stopped.
    if (this.#stopPolling || this.isBackgroundUpdateDisabled()) return;
    const { platform, log } = this.#options;
    log.info("Scheduling background update");
    this.#stopPolling = platform.clock.every(POLL_PERIOD_MS, () => this.#installIfAway());
  }

  isBackgroundUpdateDisabled(): boolean {
    if (this.#backgroundUpdateDisabledUntil === undefined) return false;
    // The pause is over at the exact end time, not after it. The field is then cleared, so that
    // later calls return early.
    if (this.#options.platform.clock.now() < this.#backgroundUpdateDisabledUntil) return true;
    this.#backgroundUpdateDisabledUntil = undefined;
    return false;
  }

  notifyBackgroundUpdateFailed(expectedVersion: string): void {
    const { platform, log, crashReports } = this.#options;
    const diagnostics = collectSquirrelDiagnostics(platform);
    const runningVersion = env.VERSION;
    log.error(
      "Background update failed. Disabling background auto-updates for 48 hours to prevent an infinite update loop.",
      { expectedVersion, runningVersion, diagnostics },
    );
    crashReports.captureException(
      new Error(`Background update failed: expected ${expectedVersion}, running ${runningVersion}`),
      diagnostics,
    );
    this.#backgroundUpdateDisabledUntil = platform.clock.now() + PAUSE_AFTER_FAILURE_MS;
  }

  #installIfAway(): void {
    const { platform, log, mainWindow, parts, offer, install } = this.#options;
    log.debug("Checking idle state");
    const update = offer();
    if (!update) {
      log.info("Cancelling scheduled background update");
      this.#stopPolling?.();
      // Cleared as well as called, or `scheduleBackgroundUpdate` would take the polling for still
      // running.
      this.#stopPolling = undefined;
      return;
    }
    // Without a blurred time the window counts as looked at just now, which rules out an install
    // on this turn.
    const blurredTime = mainWindow.blurClock.blurredTime() ?? 0;
    const systemIdleTimeMs = platform.power.idleSeconds() * 1000;
    log.debug(
      `Idle time: ${blurredTime}, IDLE_THRESHOLD_MS: ${IDLE_THRESHOLD_MS}, systemIdleTimeMs: ${systemIdleTimeMs}, MIN_SYSTEM_IDLE_MS: ${MIN_SYSTEM_IDLE_MS}`,
    );
    // Both must hold. With the window unseen for 50 minutes but the machine idle for only 60
    // seconds, 60,000 is below 120,000: the user is busy in another program.
    const isAway = blurredTime >= IDLE_THRESHOLD_MS && systemIdleTimeMs >= MIN_SYSTEM_IDLE_MS;
    // Polling goes on in these cases, so the install can follow once the download or the recording
    // is done.
    if (!isAway || !update.updateDownloaded || parts.transcriptionManager.ongoingRecording) return;
    const version = update.availableUpdateVersion;
    log.info(`System idle for sufficient time, proceeding with update installation of ${version}`);
    // The next turn tries again.
    install().catch((error) => log.error("Background update install was aborted", error));
  }
}
