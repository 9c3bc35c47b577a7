import type { Unsubscribe } from "@/host/platform/events";
import type { HostClock } from "@/host/platform/platform";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";
import { MINUTE_MS } from "@/shared/durations";

/** Meetings often end a little early: in the last minutes a free microphone is their end. */
export const AUTO_STOP_CALENDAR_MARGIN_MINUTES = 5;
/** How long the user has to keep a recording whose meeting should still run. */
export const AUTO_STOP_POSTPONE_MS = 30_000;

/** The stop of a recording that comes by itself: when, and whether the user has spoken against it. */
export class AutoStopState {
  readonly #clock: HostClock;
  #cancelTimer: Unsubscribe | undefined;
  #postponedAutoStopRecordingId: string | undefined;
  #cancelledAutoStopRecordingId: string | undefined;

  constructor(clock: HostClock) {
    this.#clock = clock;
  }

  /** In place of the one that was planned. */
  scheduleAutoStop(action: () => void, delayMs: number): void {
    this.cancelPendingAutoStop();
    this.#cancelTimer = this.#clock.after(delayMs, () => {
      this.#cancelTimer = undefined;
      action();
    });
  }

  /** False when none was planned. */
  cancelPendingAutoStop(): boolean {
    if (!this.#cancelTimer) return false;
    this.#cancelTimer();
    this.#cancelTimer = undefined;
    return true;
  }

  /** Whether the meeting still has a while to go. */
  shouldPostponeAutoStop({ calendarEvent }: RecordingData): boolean {
    const { type, end_at = "" } = calendarEvent?.period ?? {};
    // An end that can't be read compares as false.
    const lastMinutes = Date.parse(end_at) - AUTO_STOP_CALENDAR_MARGIN_MINUTES * MINUTE_MS;
    return type === "time" && this.#clock.now() < lastMinutes;
  }

  markAutoStopPostponed(recordingId: string): void {
    this.#postponedAutoStopRecordingId = recordingId;
    this.#cancelledAutoStopRecordingId = undefined;
  }

  isAutoStopPostponed(recordingId: string): boolean {
    return this.#postponedAutoStopRecordingId === recordingId;
  }

  /** The user wants this recording to go on. */
  isAutoStopPostponeCancelled(recordingId: string): boolean {
    return this.#cancelledAutoStopRecordingId === recordingId;
  }

  cancelAutoStopPostpone(): void {
    if (!this.#postponedAutoStopRecordingId) return;
    this.cancelPendingAutoStop();
    this.#cancelledAutoStopRecordingId = this.#postponedAutoStopRecordingId;
    this.#postponedAutoStopRecordingId = undefined;
  }

  resetAutoStopState(): void {
    this.#postponedAutoStopRecordingId = undefined;
    this.#cancelledAutoStopRecordingId = undefined;
  }
}
