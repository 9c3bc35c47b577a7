import { setTimeout as wait } from "node:timers/promises";
import { MINUTE_MS } from "@/shared/durations";
import { type RecordingRecord, recordings, recordingsOf } from "../records/recordings";
import { type TranscriptItemRecord, transcriptItems } from "../records/transcript-items";
import type { Store } from "../store/store";
import { type Turn, working } from "./turn";

/** The last words come a moment after the end. So long without any, and that was all. */
const QUIET_MS = 2500;
/** A machine that has lost its connection may never tell that it has stopped. */
const LONGEST_WAIT_MS = MINUTE_MS;
const LOOK_AGAIN_MS = 250;

/**
 * The recordings of which notes are wanted: all since the last ones, as a change of the language begins a new one. Who
 * asks once more means the last one.
 */
export function recordingsToNote(store: Store, canvasId: string): readonly RecordingRecord[] {
  const all = recordingsOf(store, canvasId);
  const open = all.filter(({ has_notes }) => !has_notes);
  return open.length > 0 ? open : all.slice(-1);
}

/** The words of these recordings, in the order in which they were said. */
export function saidIn(store: Store, wanted: readonly RecordingRecord[]): TranscriptItemRecord[] {
  const ids = new Set(wanted.map(({ id }) => id));
  const [canvasId = ""] = wanted.map(({ canvas_id }) => canvas_id);
  return transcriptItems(store)
    .list(canvasId)
    .filter(({ recording_id }) => ids.has(recording_id))
    .sort((one, other) => one.start_time.localeCompare(other.start_time));
}

/** A recording that failed, or of a silent room, brings no notes. */
export function hasWordsToNote(store: Store, canvasId: string): boolean {
  return saidIn(store, recordingsToNote(store, canvasId)).length > 0;
}

/** Waits until the recordings have ended and all that was said in them is stored. */
export async function awaitLastWords(turn: Turn): Promise<void> {
  const { store } = turn.service;
  const canvasId = turn.chat().canvas_id;
  const isRunning = () => recordingsOf(store, canvasId).some(({ ended_at }) => ended_at === null);
  turn.tell(working("Waiting for the last words"));
  let known = -1;
  let quiet = 0;
  for (let waited = 0; waited < LONGEST_WAIT_MS && quiet < QUIET_MS; waited += LOOK_AGAIN_MS) {
    const stored = transcriptItems(store).list(canvasId).length;
    quiet = isRunning() || stored !== known ? 0 : quiet + LOOK_AGAIN_MS;
    known = stored;
    await wait(LOOK_AGAIN_MS, undefined, { signal: turn.signal });
  }
  turn.tell(working());
}

/** Marks a canvas's ended recordings as noted: the next notes begin with what is said from now on. */
export function markNoted(store: Store, canvasId: string): void {
  for (const { id, ended_at } of recordingsToNote(store, canvasId)) {
    if (ended_at) recordings(store).patch(id, { has_notes: true });
  }
}
