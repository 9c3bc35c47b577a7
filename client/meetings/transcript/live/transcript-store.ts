import { EMPTY_TRANSCRIPT, type TranscriptState } from "./transcript-state";

type Change = (state: TranscriptState) => TranscriptState;

export interface TranscriptStore {
  readonly state: () => TranscriptState;
  /** Two changes in one moment build on each other. */
  readonly change: (change: Change) => void;
  readonly subscribe: (hear: () => void) => () => void;
}

/** Holds the transcript of one view: the host and other machines tell more between two drawings. */
export function createTranscriptStore(): TranscriptStore {
  let current = EMPTY_TRANSCRIPT;
  const listeners = new Set<() => void>();
  return {
    state: () => current,
    change(change) {
      const next = change(current);
      if (next === current) return;
      current = next;
      for (const hear of listeners) hear();
    },
    subscribe(hear) {
      listeners.add(hear);
      return () => void listeners.delete(hear);
    },
  };
}
