import type { TranscriptItem } from "@/api/types";
import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { HostClock } from "@/host/platform/platform";
import type { TranscriptSegment } from "@/shared/bridge/payloads/meetings";
import type { PersistenceEnd } from "./persist-transcripts";

export interface TranscriptPersistenceQueueOptions {
  readonly recordingId: string;
  readonly log: Log;
  readonly clock: HostClock;
  /** Answers what the service stored, or why it takes no more. Rejects when trying again may help. */
  readonly persistTranscripts: (
    recordingId: string,
    segments: readonly TranscriptSegment[],
  ) => Promise<TranscriptItem[] | PersistenceEnd>;
  readonly onTranscriptsPersistedCallback: (items: TranscriptItem[]) => void;
  /** Somebody else stopped the recording. */
  readonly onRecordingStoppedCallback: () => void;
  /** The service lets this user record here no longer, and the lines that waited are lost. */
  readonly onRefusal: (refusal: string) => void;
  /** The service has taken nothing for so long that the recording must end. */
  readonly onForceStop: () => void;
  /** From 0 up to 1: spreads the clients of an outage over the time after it. */
  readonly random?: () => number;
}

const RETRY_STEP_MS = 500;
const RETRY_SPREAD_MS = 1000;
const MAX_ERRORS = 6;
/** Somebody should look at a recording whose lines pile up. */
const DEPTH_THRESHOLD = 100;
const NOTED_DEPTHS: readonly number[] = [10, 50];

/** Brings the final lines of one recording to the service, one batch at a time, and keeps what it didn't take. */
export class TranscriptPersistenceQueue {
  readonly #options: TranscriptPersistenceQueueOptions;
  readonly #random: () => number;
  readonly #createdAt: number;
  #queue: TranscriptSegment[] = [];
  #ongoingPersistPromise: Promise<void> | null = null;
  #cancelRetry: Unsubscribe | null = null;
  #hasGivenUp = false;
  /** The recording has ended: nothing more can be stopped for an outage, and nothing need be lost. */
  #isOver = false;
  #isRecordingStopped = false;
  #errorCount = 0;
  #totalItemsProcessed = 0;

  constructor(options: TranscriptPersistenceQueueOptions) {
    this.#options = options;
    this.#random = options.random ?? Math.random;
    this.#createdAt = options.clock.now();
  }

  add(segments: readonly TranscriptSegment[]): void {
    if (this.#isRecordingStopped) {
      this.#options.log.warn("Adding transcripts to stopped queue, ignoring", { count: segments.length });
      return;
    }
    this.#queue.push(...segments);
    this.#reportDepth(segments.length);
    const isWaiting = this.#ongoingPersistPromise || this.#cancelRetry || this.#hasGivenUp;
    if (!isWaiting) void this.persistPendingTranscripts();
  }

  /** Posts all that waits, and what arrives meanwhile. Never rejects: what failed waits for the next attempt. */
  persistPendingTranscripts(): Promise<void> {
    const { log } = this.#options;
    if (this.#ongoingPersistPromise) return this.#ongoingPersistPromise;
    this.#cancelRetry?.();
    this.#cancelRetry = null;
    if (this.#isRecordingStopped) log.info("Skipping persistence: recording stopped");
    else if (this.#queue.length === 0) log.debug("No transcripts to persist");
    else this.#ongoingPersistPromise = this.#postAll();
    return this.#ongoingPersistPromise ?? Promise.resolve();
  }

  /** Waits for the running post, then posts the rest once. What fails even now is tried again while the client runs. */
  async flush(): Promise<void> {
    const { log, clock } = this.#options;
    const startedAt = clock.now();
    const initialDepth = this.#queue.length;
    log.info("Flushing transcription queue", {
      ...this.#counts(),
      ageMs: startedAt - this.#createdAt,
      ageSeconds: Math.round((startedAt - this.#createdAt) / 1000),
    });
    await this.#ongoingPersistPromise;
    this.#hasGivenUp = false;
    this.#isOver = true;
    if (this.#queue.length > 0) await this.persistPendingTranscripts();
    log.info("Transcription queue flushed", {
      initialDepth,
      finalDepth: this.#queue.length,
      totalItemsProcessed: this.#totalItemsProcessed,
      durationMs: clock.now() - startedAt,
      success: this.#queue.length === 0,
    });
  }

  async #postAll(): Promise<void> {
    let hasFailed = false;
    while (this.#queue.length > 0 && !hasFailed) hasFailed = !(await this.#postBatch());
    // In the same step as the last look at the queue: a line added from now on starts a post of its own.
    this.#ongoingPersistPromise = null;
    if (hasFailed) this.#retryOrGiveUp();
  }

  /** False when the batch waits for another attempt. */
  async #postBatch(): Promise<boolean> {
    const { log, clock, recordingId, persistTranscripts } = this.#options;
    const batch = this.#queue;
    this.#queue = [];
    const startedAt = clock.now();
    const items = await persistTranscripts(recordingId, batch).catch((error: unknown) => {
      this.#queue.push(...batch);
      this.#errorCount += 1;
      const willRetry = this.#errorCount <= MAX_ERRORS || this.#isOver;
      const message = `Failed to persist transcripts${willRetry ? ", will retry" : ""}`;
      log.warn(message, { recordingId, errorCount: this.#errorCount, error });
      return undefined;
    });
    if (!items) return false;
    if (!Array.isArray(items)) {
      this.#halt(items);
      return true;
    }
    this.#errorCount = 0;
    this.#totalItemsProcessed += batch.length;
    log.info("Transcripts persisted successfully", {
      batchSize: batch.length,
      totalItemsProcessed: this.#totalItemsProcessed,
      durationMs: clock.now() - startedAt,
      remainingDepth: this.#queue.length,
    });
    this.#options.onTranscriptsPersistedCallback(items);
    return true;
  }

  #halt(end: PersistenceEnd): void {
    const { log, recordingId, onRecordingStoppedCallback, onRefusal } = this.#options;
    this.#isRecordingStopped = true;
    this.#queue = [];
    if (end === "recording_stopped") {
      log.info("Recording stopped by another user, halting persistence", { recordingId });
      onRecordingStoppedCallback();
      return;
    }
    log.warn("The service refuses the recording's transcripts, halting persistence", { recordingId, ...end });
    onRefusal(end.refusal);
  }

  #retryOrGiveUp(): void {
    const { log, clock, recordingId, onForceStop } = this.#options;
    if (this.#errorCount > MAX_ERRORS && !this.#isOver) {
      log.error("Transcription persistence error threshold exceeded, force stopping transcription", {
        recordingId,
      });
      this.#hasGivenUp = true;
      onForceStop();
      return;
    }
    const delayMs = Math.round(this.#errorCount * RETRY_STEP_MS + this.#random() * RETRY_SPREAD_MS);
    log.info("Scheduling transcription persistence retry", { recordingId, delayMs });
    this.#cancelRetry = clock.after(delayMs, () => {
      this.#cancelRetry = null;
      void this.persistPendingTranscripts();
    });
  }

  #reportDepth(itemsAdded: number): void {
    const { log, clock } = this.#options;
    const depth = this.#queue.length;
    if (NOTED_DEPTHS.includes(depth) || (depth > 0 && depth % DEPTH_THRESHOLD === 0)) {
      const spokenAt = Date.parse(this.#queue[0]?.end_time ?? "");
      const oldestItemAgeMs = clock.now() - spokenAt;
      log.info("Transcription queue metrics", {
        ...this.#counts(),
        itemsAdded,
        oldestItemAgeMs,
        oldestItemAgeSeconds: Math.round(oldestItemAgeMs / 1000),
      });
    }
    if (depth > DEPTH_THRESHOLD) {
      log.warn("Transcription queue depth exceeds threshold", { depth, threshold: DEPTH_THRESHOLD });
    }
  }

  #counts() {
    return {
      depth: this.#queue.length,
      totalItemsProcessed: this.#totalItemsProcessed,
      errorCount: this.#errorCount,
      isPersisting: this.#ongoingPersistPromise !== null,
    };
  }
}
