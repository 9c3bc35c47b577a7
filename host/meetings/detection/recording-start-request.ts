import type { Clock } from "@/shared/clock";

/** A start that takes longer has failed. */
const RECORDING_START_SUPPRESSION_MS = 30_000;

/** Between the wish to record and the recording, nothing else offers to take notes. */
export class RecordingStartRequest {
  readonly #clock: Clock;
  #recordingStartRequestedAt: number | undefined;

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  markRecordingStartRequested(): void {
    this.#recordingStartRequestedAt = this.#clock.now();
  }

  clearRecordingStartRequest(): void {
    this.#recordingStartRequestedAt = undefined;
  }

  isRecordingStartSuppressed(): boolean {
    if (this.#recordingStartRequestedAt === undefined) return false;
    return this.#clock.now() - this.#recordingStartRequestedAt < RECORDING_START_SUPPRESSION_MS;
  }
}
