import type { TranscriptItem } from "@/api/types";
import { EMPTY_TRANSCRIPT, joinTranscript, type TranscriptState } from "./transcript-state";

type Change = (state: TranscriptState) => TranscriptState;

export interface TranscriptStore {
  readonly state: () => TranscriptState;
  /** The same list for all views, until something changes. */
  readonly items: () => readonly TranscriptItem[];
  /** Two changes in one moment build on each other. */
  readonly change: (change: Change) => void;
  readonly subscribe: (hear: () => void) => () => void;
}

/** Holds the transcript of a canvas: the host and other machines tell more between two drawings. */
export function createTranscriptStore(): TranscriptStore {
  let current = EMPTY_TRANSCRIPT;
  let items: readonly TranscriptItem[] | undefined;
  const listeners = new Set<() => void>();
  return {
    state: () => current,
    items() {
      items ??= joinTranscript(current);
      return items;
    },
    change(change) {
      const next = change(current);
      if (next === current) return;
      current = next;
      items = undefined;
      for (const hear of listeners) hear();
    },
    subscribe(hear) {
      listeners.add(hear);
      return () => void listeners.delete(hear);
    },
  };
}
