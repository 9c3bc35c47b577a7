import { Awareness } from "y-protocols/awareness";
import type { AwarenessState } from "./awareness-state";

/** Tells the others in a document of this window's person and caret. News that change nothing aren't sent. */
export class CollaborationAwareness extends Awareness {
  override setLocalState(state: AwarenessState | null): void {
    const current = this.getLocalState();
    // Its own state passed back is how the library says now and then that the window is still here.
    if (!state || !current || state === current) {
      super.setLocalState(state);
      return;
    }
    const { user } = state;
    const next = user && current.user ? { ...state, user: { ...current.user, ...user } } : state;
    if (!isSameState(next, current)) super.setLocalState(next);
  }
}

function isSameState(one: AwarenessState, other: AwarenessState): boolean {
  return isSame(one, other, (key, a, b) => a === b || (key === "user" && isSame(a, b, () => false)));
}

function isSame(
  one: unknown,
  other: unknown,
  isSameValue: (key: string, one: unknown, other: unknown) => boolean,
): boolean {
  const [a, b] = [new Map(Object.entries(one ?? {})), new Map(Object.entries(other ?? {}))];
  if (a.size !== b.size) return false;
  return [...a].every(
    ([key, value]) => b.has(key) && (value === b.get(key) || isSameValue(key, value, b.get(key))),
  );
}
