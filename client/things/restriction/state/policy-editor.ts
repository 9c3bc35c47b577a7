import { replaceEqualDeep } from "@tanstack/react-query";
import type { RestrictionPolicyBody, StoredRestrictionPolicy } from "@/api/types";
import { isAbort, isClientError } from "@/client/core/api/api-error";
import {
  type RestrictionPolicy,
  readRestrictionPolicy,
  serializeRestrictionPolicy,
} from "@/client/things/restriction/policy/restriction-policy";

/** Several clicks in a row are sent together. */
const SAVE_DELAY_MS = 500;

type Stored = StoredRestrictionPolicy | null | undefined;

export type SavePolicy = (policy: RestrictionPolicyBody, signal: AbortSignal) => Promise<unknown>;

type Edit = (policy: RestrictionPolicy) => RestrictionPolicy;

interface PolicyEditorOptions {
  readonly storedPolicy: Stored;
  readonly save: SavePolicy;
  /** Asks for the policy anew before it is changed: another admin may have changed it, and all of it is sent. */
  readonly readAgain?: (() => void) | undefined;
  /** Called for every failure but those of requests that a newer one overtook. */
  readonly reportFailure: (error: unknown, fallback: string) => void;
}

export type PolicyEditor = ReturnType<typeof createPolicyEditor>;

/**
 * Holds one owner's policy while it is edited: each edit shows at once and is sent after a pause. Of several requests
 * only the newest counts; it ends the ones before.
 */
export function createPolicyEditor({ storedPolicy, save, readAgain, reportFailure }: PolicyEditorOptions) {
  let received = storedPolicy;
  /** What the service holds, as far as this page knows. */
  let stored = readRestrictionPolicy(storedPolicy);
  let shown = stored;
  let savePolicy = save;
  /** What the service hasn't taken yet, oldest first. */
  let unsaved: readonly Edit[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;
  let request: AbortController | undefined;
  const listeners = new Set<() => void>();

  function show(policy: RestrictionPolicy): void {
    shown = policy;
    for (const listener of listeners) listener();
  }

  function stopTimer(): void {
    clearTimeout(timer);
    timer = undefined;
  }

  function saveAfterPause(): void {
    stopTimer();
    timer = setTimeout(() => {
      timer = undefined;
      void saveShown();
    }, SAVE_DELAY_MS);
  }

  /** Resolves to whether the service took the policy; a request that was overtaken changes nothing any more. */
  async function send(
    policy: RestrictionPolicy,
    store: (signal: AbortSignal) => Promise<unknown>,
    failure: string,
  ): Promise<"stored" | "refused" | "failed" | "overtaken"> {
    request?.abort();
    const own = new AbortController();
    request = own;
    const before = received;
    try {
      await store(own.signal);
      if (request !== own) return "overtaken";
      // The service may have told meanwhile how it keeps the policy.
      if (received === before) stored = policy;
      return "stored";
    } catch (error) {
      if (request !== own || isAbort(error)) return "overtaken";
      reportFailure(error, failure);
      return isClientError(error) ? "refused" : "failed";
    } finally {
      if (request === own) request = undefined;
    }
  }

  async function saveShown(): Promise<void> {
    const policy = shown;
    const sent = new Set(unsaved);
    const body = serializeRestrictionPolicy(policy);
    const outcome = await send(policy, (signal) => savePolicy(body, signal), "Failed to save restrictions");
    if (outcome === "stored" || outcome === "refused") unsaved = unsaved.filter((edit) => !sent.has(edit));
    // An edit made since then stays, and is sent in its turn.
    if (shown === policy && (outcome === "stored" || outcome === "refused")) show(stored);
  }

  return {
    getPolicy: () => shown,

    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },

    setSave(next: SavePolicy): void {
      savePolicy = next;
    },

    /** Shows what was read from the service, unless something newer is on its way there. */
    receive(policy: Stored): void {
      if (policy === received) return;
      received = policy;
      // What is shown already stays the same: after a save no row is drawn anew.
      stored = replaceEqualDeep(shown, readRestrictionPolicy(policy));
      if (timer !== undefined) show(unsaved.reduce((base, edit) => edit(base), stored));
      else if (request === undefined) {
        unsaved = [];
        show(stored);
      }
    },

    edit(change: Edit): void {
      const isFirst = timer === undefined && request === undefined;
      unsaved = [...unsaved, change];
      show(change(shown));
      saveAfterPause();
      if (isFirst) readAgain?.();
    },

    /** Stores a whole other policy, in place of all edits so far, and shows it when the service has taken it. */
    async replace(
      policy: RestrictionPolicy,
      store: (signal: AbortSignal) => Promise<unknown>,
      failure: string,
    ): Promise<void> {
      stopTimer();
      const before = shown;
      const replaced = new Set(unsaved);
      const outcome = await send(policy, store, failure);
      if (outcome === "stored") {
        stored = policy;
        unsaved = unsaved.filter((edit) => !replaced.has(edit));
      }
      // What was edited meanwhile is newer than the replacement, and is sent in its turn.
      if (shown !== before || outcome === "overtaken") return;
      if (outcome === "stored") show(policy);
      // Edits whose saving made way for this are still on the screen.
      else if (shown !== stored) saveAfterPause();
    },

    /** Sends at once what still waits for its pause to end. */
    flush(): void {
      if (timer === undefined) return;
      stopTimer();
      void saveShown();
    },
  };
}
