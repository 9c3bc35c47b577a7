import type { Recording } from "@/api/types";
import { growingCollection } from "../store/growing-collection";
import type { Store, StoredRecord } from "../store/store";

export interface RecordingRecord extends StoredRecord {
  readonly canvas_id: string;
  /** Who records. */
  readonly user_id: string;
  readonly transcription_language: string | null;
  readonly created_at: string;
  /** Null while it runs. */
  readonly ended_at: string | null;
  /** Somebody else ended it, or its own user did by recording elsewhere: its machine is told to stop. */
  readonly is_taken_over?: boolean;
  /** The assistant has worked on it. */
  readonly has_notes?: boolean;
  /** Its organisation keeps transcripts for a while only. */
  readonly is_transcript_deleted?: boolean;
}

export const recordings = growingCollection<RecordingRecord>("recordings", { by: ["canvas_id", "user_id"] });

/** Of one canvas, oldest first. */
export const recordingsOf = (store: Store, canvasId: string) =>
  recordings(store).listBy("canvas_id", canvasId);

/** Those of a person that run. */
export const runningRecordingsOf = (store: Store, userId: string) =>
  recordings(store)
    .listBy("user_id", userId)
    .filter(({ ended_at }) => !ended_at);

export function recordingAnswer(recording: RecordingRecord): Recording {
  const { id, canvas_id, transcription_language, created_at } = recording;
  return { id, canvas_id, transcription_language, created_at };
}
