import type { Unsubscribe } from "@/host/platform/events";
import type { HostClock } from "@/host/platform/platform";
import type { MainApiClient } from "@/host/service-client/main-api-client";
import type { OpenRecording } from "@/host/settings/keys";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { CrashReporter } from "@/shared/crash-reports/crash-reporter";

export interface OpenRecordingsOptions {
  readonly clock: HostClock;
  readonly client: Pick<MainApiClient, "POST">;
  readonly settings: Pick<SettingsStore, "getSetting" | "setSetting">;
  readonly crashReports: Pick<CrashReporter, "captureException">;
  readonly activeUserId: () => string | undefined;
}

const PATIENCE_MS = 10_000;
const RETRY_MS = 30_000;
/** The service knows no such recording of the user, and never will. */
const HOPELESS: readonly number[] = [403, 404];

/**
 * The recordings that the service counts as running here. It lets nobody record twice at once, so it must hear of each
 * one's end: also after a lost connection, and from the next client when this one was killed.
 */
export class OpenRecordings {
  readonly #options: OpenRecordingsOptions;
  readonly #running = new Set<string>();
  #cancelRetry: Unsubscribe = () => {};

  constructor(options: OpenRecordingsOptions) {
    this.#options = options;
  }

  /** Counts as running from now on, until it is closed. */
  add(recordingId: string): void {
    this.#running.add(recordingId);
    this.#remember(recordingId);
  }

  /** Never rejects: what failed is tried again. */
  async close(recordingId: string): Promise<void> {
    this.#running.delete(recordingId);
    try {
      await this.#stopAtService(recordingId);
      this.#forget(recordingId);
    } catch (error) {
      this.#options.crashReports.captureException(error);
      this.#remember(recordingId);
      this.#cancelRetry();
      this.#cancelRetry = this.#options.clock.after(RETRY_MS, () => void this.closeLeftOpen());
    }
  }

  /** Ends what the active user's recordings have left open. */
  async closeLeftOpen(): Promise<void> {
    const userId = this.#options.activeUserId();
    const isLeft = (open: OpenRecording) => open.userId === userId && !this.#running.has(open.recordingId);
    await Promise.all(
      this.#list()
        .filter(isLeft)
        .map(({ recordingId }) => this.close(recordingId)),
    );
  }

  async #stopAtService(recordingId: string): Promise<void> {
    const { error, response } = await this.#options.client.POST("/recordings/{recording_id}/stop", {
      params: { path: { recording_id: recordingId } },
      signal: AbortSignal.timeout(PATIENCE_MS),
    });
    if (!error || HOPELESS.includes(response.status)) return;
    throw new Error(`The service didn't stop the recording: it answered ${response.status}`);
  }

  #list(): readonly OpenRecording[] {
    return this.#options.settings.getSetting("openRecordings");
  }

  #remember(recordingId: string): void {
    const userId = this.#options.activeUserId();
    if (userId === undefined || this.#list().some((open) => open.recordingId === recordingId)) return;
    this.#store([...this.#list(), { recordingId, userId }]);
  }

  #forget(recordingId: string): void {
    const others = this.#list().filter((open) => open.recordingId !== recordingId);
    if (others.length < this.#list().length) this.#store(others);
  }

  /** A full disk is no reason to lose a meeting. */
  #store(list: readonly OpenRecording[]): void {
    try {
      this.#options.settings.setSetting("openRecordings", list);
    } catch (error) {
      this.#options.crashReports.captureException(error);
    }
  }
}
