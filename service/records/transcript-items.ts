import type { TranscriptItem, TranscriptSegment } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { recordGroups } from "../store/record-groups";
import type { StoredRecord } from "../store/store";
import type { RecordingRecord } from "./recordings";

/** What one person said without a pause. */
export interface TranscriptItemRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly recording_id: string;
  readonly text: string;
  readonly source: TranscriptItem["source"];
  readonly speaker: number;
  readonly start_time: string;
  readonly end_time: string;
  readonly language: string | null;
  /** Later than that of every older one of the canvas: lists go on after it. */
  readonly created_at: string;
  readonly updated_at: string;
}

/** Of one canvas, in the order in which they were stored. */
export const transcriptItems = recordGroups<TranscriptItemRecord>("transcript-items", "canvas_id");

/** Stores what was said. What comes a second time, since its first answer was lost, stays as it is. */
export function addTranscriptItems(
  { store, clock }: ServiceContext,
  recording: RecordingRecord,
  segments: readonly TranscriptSegment[],
): TranscriptItemRecord[] {
  return store.transaction(() => {
    const before = transcriptItems(store).list(recording.canvas_id);
    let latest = Date.parse(before.at(-1)?.created_at ?? "") || 0;
    const times = new Set(segments.map(({ start_time }) => start_time));
    const known = new Map(
      before.filter(({ start_time }) => times.has(start_time)).map((item) => [wordsOf(item), item]),
    );
    return segments.map(({ text, source, speaker, start_time, end_time, language }) => {
      const said = { recording_id: recording.id, text, source, speaker, start_time, end_time };
      const stored = known.get(wordsOf(said));
      if (stored) return stored;
      latest = Math.max(clock.now(), latest + 1);
      const created_at = new Date(latest).toISOString();
      return transcriptItems(store).put({
        id: createId("transcript_item"),
        canvas_id: recording.canvas_id,
        ...said,
        language,
        created_at,
        updated_at: created_at,
      });
    });
  });
}

export function transcriptItemAnswer({ canvas_id: _, ...item }: TranscriptItemRecord): TranscriptItem {
  return item;
}

type Said = Pick<
  TranscriptItemRecord,
  "recording_id" | "text" | "source" | "speaker" | "start_time" | "end_time"
>;

/** The same for the same words of the same moment. */
function wordsOf({ recording_id, text, source, speaker, start_time, end_time }: Said): string {
  return JSON.stringify([start_time, end_time, recording_id, source, speaker, text]);
}
