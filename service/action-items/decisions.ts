import type { Store } from "../store/store";

const running = new WeakMap<Store, Set<string>>();

/** Whether somebody's decision on a proposed change is being carried out. */
export function isBeingDecided(store: Store, itemId: string): boolean {
  return running.get(store)?.has(itemId) ?? false;
}

/** Notes that a change is being decided on, until the work is done. */
export async function whileDeciding<T>(store: Store, itemId: string, work: () => Promise<T>): Promise<T> {
  const ids = running.get(store) ?? new Set();
  running.set(store, ids.add(itemId));
  try {
    return await work();
  } finally {
    ids.delete(itemId);
  }
}
