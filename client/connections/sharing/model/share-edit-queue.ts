import type { ConnectionShare } from "@/api/types";
import type { ConnectionShareEdit } from "./share-edits";

interface ShareEditQueueOptions {
  /** Sends an edit that is made to the given share, and answers the share as it then is. */
  readonly save: (edit: ConnectionShareEdit, share: ConnectionShare) => Promise<ConnectionShare>;
  readonly reportFailure: (error: unknown) => void;
  /** Called once all edits are sent. */
  readonly onSaved: () => unknown;
}

interface QueueState {
  /** The share as the service has answered it last. */
  readonly share: ConnectionShare;
  /** Those not yet saved, the oldest first. */
  readonly edits: readonly ConnectionShareEdit[];
}

export type ConnectionShareEditQueue = ReturnType<typeof createShareEditQueue>;

/** Sends the edits of one share one after the other, each made to what the service has confirmed before. */
export function createShareEditQueue(
  share: ConnectionShare,
  { save, reportFailure, onSaved }: ShareEditQueueOptions,
) {
  let state: QueueState = { share, edits: [] };
  let running: Promise<void> | undefined;
  const listeners = new Set<() => void>();

  function show(next: QueueState): void {
    state = next;
    for (const listener of listeners) listener();
  }

  async function sendAll(): Promise<void> {
    for (let [edit] = state.edits; edit; [edit] = state.edits) {
      let confirmed: ConnectionShare | undefined;
      try {
        confirmed = await save(edit, state.share);
      } catch (error) {
        // Later edits are made to what the service has; this one isn't tried again.
        reportFailure(error);
      }
      show({ share: newer(state.share, confirmed), edits: state.edits.slice(1) });
    }
    running = undefined;
    await onSaved();
  }

  return {
    getState: () => state,

    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },

    /** Takes the share as a list has it. */
    receive(listed: ConnectionShare): void {
      const share = newer(state.share, listed);
      if (share !== state.share) show({ ...state, share });
    },

    edit(edit: ConnectionShareEdit): void {
      show({ ...state, edits: [...state.edits, edit] });
      running ??= sendAll();
    },

    /** Resolves when nothing waits to be sent. */
    settled: () => running ?? Promise.resolve(),
  };
}

/** Of two copies with one version the later one counts: who has added the share changes without it. */
function newer(known: ConnectionShare, other: ConnectionShare | undefined): ConnectionShare {
  return other && (other.version ?? 0) >= (known.version ?? 0) ? other : known;
}
