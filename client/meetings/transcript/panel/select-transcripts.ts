/*
 * Works out which lines are selected after a click, with or without Shift. Each toggle returns a
 * new selection and leaves the old one untouched, so it suits React state and the shared empty
 * start value.
 */
import type { TranscriptItem } from "@/api/types";
import { isPersistedTranscriptId } from "@/client/meetings/transcript/transcript-items";

export interface TranscriptSelection {
  readonly ids: ReadonlySet<string>;
  /** Where a range begins that Shift selects. */
  readonly lastToggledId?: string;
}

export const NOTHING_SELECTED: TranscriptSelection = { ids: new Set() };

interface Toggle {
  readonly transcriptId: string;
  readonly shiftKey: boolean;
}

/** With Shift everything from the line toggled before to this one becomes as this one does. */
export function toggleTranscript(
  { ids, lastToggledId }: TranscriptSelection,
  items: readonly TranscriptItem[],
  { transcriptId, shiftKey }: Toggle,
): TranscriptSelection {
  const next = new Set(ids);
  // The clicked line decides for the range: after b was toggled, Shift on an unselected d adds b,
  // c and d.
  const isSelected = !ids.has(transcriptId);
  for (const id of shiftKey ? rangeOf(items, lastToggledId, transcriptId) : [transcriptId]) {
    if (isSelected) next.add(id);
    else next.delete(id);
  }
  return { ids: next, lastToggledId: transcriptId };
}

function rangeOf(items: readonly TranscriptItem[], from: string | undefined, to: string): readonly string[] {
  const place = items.findIndex(({ id }) => id === to);
  const start = items.findIndex(({ id }) => id === from);
  // With no earlier toggle, or when its line is gone, Shift acts like a plain click.
  if (start < 0) return [to];
  return items
    .slice(Math.min(start, place), Math.max(start, place) + 1)
    .map(({ id }) => id)
    .filter(isPersistedTranscriptId);
}
