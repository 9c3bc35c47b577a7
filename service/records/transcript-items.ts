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
    return segments.map(({ text, source, speaker, start_time, end_time, language }) => {
      const said = { recording_id: recording.id, text, source, speaker, start_time, end_time };
      const known = before.findLast((item) => isSame(item, said));
      if (known) return known;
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

function isSame(item: TranscriptItemRecord, said: Partial<TranscriptItemRecord>): boolean {
  return (
    item.start_time === said.start_time &&
    item.end_time === said.end_time &&
    item.recording_id === said.recording_id &&
    item.source === said.source &&
    item.speaker === said.speaker &&
    item.text === said.text
  );
}
