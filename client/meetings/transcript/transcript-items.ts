import type { TranscriptItem } from "@/api/types";

const INTERIM_PREFIXES = ["interim-transcript-", "remote-interim-"];
export const PENDING_PREFIX = "flushed-transcript-";

/** Somebody who goes on so soon is still saying the same thing. */
const PAUSE_MS = 1000;

/** Whether the words may still change: they are being recognised. */
export function isInterimTranscriptId(id: string): boolean {
  return INTERIM_PREFIXES.some((prefix) => id.startsWith(prefix));
}

/** Whether the service has the words: only then can they be changed or deleted. */
export function isPersistedTranscriptId(id: string): boolean {
  return !isInterimTranscriptId(id) && !id.startsWith(PENDING_PREFIX);
}

/** In the order in which things were said. */
export function compareTranscriptItems(one: TranscriptItem, other: TranscriptItem): number {
  const difference = Date.parse(one.start_time) - Date.parse(other.start_time);
  const byTime = Number.isNaN(difference) ? compareTexts(one.start_time, other.start_time) : difference;
  return byTime || compareTexts(one.id, other.id);
}

function compareTexts(one: string, other: string): number {
  return one < other ? -1 : Number(one > other);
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
  if (before.source !== item.source || before.speaker !== item.speaker) return false;
  const pause = Date.parse(item.start_time) - Date.parse(before.end_time);
  return pause >= 0 && pause < pauseMs;
}

/** What a view of the transcript shows as one thing. */
export interface TranscriptGroup extends MergedTranscriptItem {
  readonly isInterim: boolean;
}

/** Final words are joined as one says them; words that may still change stand by themselves. */
export function groupTranscriptItems(items: readonly TranscriptItem[]): TranscriptGroup[] {
  const isInterim = ({ id }: TranscriptItem) => isInterimTranscriptId(id);
  const said = mergeAdjacentTranscriptItems(items.filter((item) => !isInterim(item)));
  const interim = items.filter(isInterim);
  return insertInOrder<TranscriptGroup>(
    said.map((group) => ({ ...group, isInterim: false })),
    interim.map((item) => ({ item, rawItemIds: [item.id], isInterim: true })),
    (one, other) => compareTranscriptItems(one.item, other.item),
  );
}

/**
 * Puts a few entries into a long list that is in order already, each behind those that are its equals. Between them the
 * list is copied in one go, so that a live line costs little however much was said.
 */
export function insertInOrder<Entry>(
  list: readonly Entry[],
  added: readonly Entry[],
  compare: (one: Entry, other: Entry) => number,
): Entry[] {
  const parts: (readonly Entry[])[] = [];
  let from = 0;
  for (const entry of added.toSorted(compare)) {
    const place = placeBehindEquals(list, entry, from, compare);
    parts.push(list.slice(from, place), [entry]);
    from = place;
  }
  return parts.concat([list.slice(from)]).flat() as Entry[];
}

function placeBehindEquals<Entry>(
  list: readonly Entry[],
  entry: Entry,
  from: number,
  compare: (one: Entry, other: Entry) => number,
): number {
  let [low, high] = [from, list.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    const there = list[middle];
    if (there !== undefined && compare(there, entry) <= 0) low = middle + 1;
    else high = middle;
  }
  return low;
}
