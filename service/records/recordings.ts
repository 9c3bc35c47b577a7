import type { Recording } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";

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

export const recordings = collection<RecordingRecord>("recordings");

/** Of one canvas, oldest first. */
export const recordingsOf = lookup(recordings, ({ canvas_id }) => canvas_id);

/** Those of a person that run. */
export const runningRecordingsOf = lookup(recordings, ({ user_id, ended_at }) => (ended_at ? null : user_id));

export function recordingAnswer(recording: RecordingRecord): Recording {
  const { id, canvas_id, transcription_language, created_at } = recording;
  return { id, canvas_id, transcription_language, created_at };
}
