import type { Store } from "../store/store";
import { groups } from "./groups";
import { storePolicy } from "./restrictions";
import { withdrawAccess } from "./withdraw-access";

/** Removes a group with its restrictions, and from everything that was shared with it. */
export function removeGroup(store: Store, id: string): void {
  store.transaction(() => {
    withdrawAccess(store, new Set([id]));
    storePolicy(store, id, null);
    groups(store).remove(id);
  });
}
