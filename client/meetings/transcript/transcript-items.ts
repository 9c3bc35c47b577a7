import type { TranscriptItem } from "@/api/types";

const INTERIM_PREFIXES = ["interim-transcript-", "remote-interim-"];

/** Somebody who goes on so soon is still saying the same thing. */
const PAUSE_MS = 1000;

/** Whether the words may still change: they are being recognised. */
export function isInterimTranscriptId(id: string): boolean {
  return INTERIM_PREFIXES.some((prefix) => id.startsWith(prefix));
}

export interface MergedTranscriptItem {
  readonly item: TranscriptItem;
  /** Of all that were joined, in order. */
  readonly rawItemIds: readonly string[];
}

/** Joins what one person said without a pause. */
export function mergeAdjacentTranscriptItems(
  items: readonly TranscriptItem[],
  pauseMs: number = PAUSE_MS,
): MergedTranscriptItem[] {
  const merged: MergedTranscriptItem[] = [];
  for (const item of items) {
    const before = merged.at(-1);
    if (!before || !goesOn(before.item, item, pauseMs)) {
      merged.push({ item, rawItemIds: [item.id] });
      continue;
    }
    const text = [before.item.text, item.text].filter(Boolean).join(" ");
    merged[merged.length - 1] = {
      item: { ...before.item, text, end_time: item.end_time },
      rawItemIds: [...before.rawItemIds, item.id],
    };
  }
  return merged;
}

function goesOn(before: TranscriptItem, item: TranscriptItem, pauseMs: number): boolean {
  const pause = Date.parse(item.start_time) - Date.parse(before.end_time);
  return before.source === item.source && before.speaker === item.speaker && pause >= 0 && pause < pauseMs;
}
