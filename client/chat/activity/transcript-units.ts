import type { ChatThinkingBlock } from "@/api/types";
import type { ChatToolUseBlock } from "@/client/chat/store/chat-message";
import { type ChatTranscriptItem, isPlaceholderItem } from "@/client/chat/transcript/transcript-item";
import { hasSameEntries } from "@/shared/plain-values";

/** Something the assistant did on its way to an answer. */
export type TranscriptStep = ChatTranscriptItem<ChatThinkingBlock | ChatToolUseBlock>;

/** A run of steps, which one rail draws, or anything else of the transcript. */
export type TranscriptUnit =
  | { readonly kind: "rail"; readonly id: string; readonly items: readonly TranscriptStep[] }
  | { readonly kind: "item"; readonly id: string; readonly item: ChatTranscriptItem };

/** Units by their first item, so that one that didn't change is the same object again and its view rests. */
const knownUnits = new WeakMap<ChatTranscriptItem, TranscriptUnit>();

/** Gathers steps that follow each other. A unit keeps its id while it grows. */
export function groupTranscriptUnits(items: readonly ChatTranscriptItem[]): TranscriptUnit[] {
  const units: TranscriptUnit[] = [];
  let start = 0;
  while (start < items.length) {
    const length = stepsFrom(items, start);
    units.push(unitOf(items.slice(start, start + Math.max(length, 1)), length > 0));
    start += Math.max(length, 1);
  }
  return units;
}

/** Counts the steps that follow each other from `start` on. A lone placeholder is none: nothing was done yet. */
function stepsFrom(items: readonly ChatTranscriptItem[], start: number): number {
  if (isPlaceholderItem(items[start] as ChatTranscriptItem)) return 0;
  let end = start;
  while (end < items.length && isStep(items[end] as ChatTranscriptItem)) end++;
  return end - start;
}

function unitOf(items: readonly ChatTranscriptItem[], isRail: boolean): TranscriptUnit {
  const item = items[0] as ChatTranscriptItem;
  const known = knownUnits.get(item);
  if (known && (known.kind === "item" || hasSameEntries(known.items, items))) return known;
  const unit: TranscriptUnit = isRail
    ? { kind: "rail", id: item.id, items: items as TranscriptStep[] }
    : { kind: "item", id: item.id, item };
  knownUnits.set(item, unit);
  return unit;
}

export function isStep(item: ChatTranscriptItem): item is TranscriptStep {
  return item.block.type === "thinking" || item.block.type === "tool_use";
}
