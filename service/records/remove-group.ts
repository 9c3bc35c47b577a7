import type { Store } from "../store/store";
import { canvases } from "./canvases";
import { connectionShares } from "./connection-shares";
import { folders } from "./folders";
import { groups } from "./groups";
import { storePolicy } from "./restrictions";

interface Grantee {
  readonly grantee_group_id?: string | null;
}

/** Removes a group with its restrictions, and from everything that was shared with it. */
export function removeGroup(store: Store, id: string): void {
  const isOther = ({ grantee_group_id }: Grantee) => grantee_group_id !== id;
  store.transaction(() => {
    for (const shared of [canvases(store), folders(store)]) {
      for (const { id: itemId, grants } of shared.list()) {
        if (!grants.every(isOther)) shared.patch(itemId, { grants: grants.filter(isOther) });
      }
    }
    for (const { id: shareId, grantees, version } of connectionShares(store).list()) {
      if (grantees.every(isOther)) continue;
      connectionShares(store).patch(shareId, { grantees: grantees.filter(isOther), version: version + 1 });
    }
    storePolicy(store, id, null);
    groups(store).remove(id);
  });
}
