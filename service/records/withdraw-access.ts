/*
 * Removes the given people and groups from the grants of canvases, folders, apps and data stores,
 * and from the grantees of connection shares. It scans each of these collections in full and
 * patches only the records that lose somebody.
 */
import type { Store } from "../store/store";
import { apps } from "./apps";
import { canvases } from "./canvases";
import { connectionShares } from "./connection-shares";
import { dataStores } from "./data-stores";
import { folders } from "./folders";

interface Grantee {
  readonly grantee_user_id?: string | null;
  readonly grantee_group_id?: string | null;
}

/** Takes people and groups that go out of everything that was shared with them. */
export function withdrawAccess(store: Store, ids: ReadonlySet<string>): void {
  // One set can mix user ids and group ids: a grant goes when either of its two ids is in it.
  const stays = ({ grantee_user_id, grantee_group_id }: Grantee) =>
    !ids.has(grantee_user_id ?? "") && !ids.has(grantee_group_id ?? "");
  store.transaction(() => {
    for (const shared of [canvases(store), folders(store)]) {
      for (const { id, grants } of shared.list()) {
        if (!grants.every(stays)) shared.patch(id, { grants: grants.filter(stays) });
      }
    }
    for (const shared of [apps(store), dataStores(store)]) {
      for (const { id, grants, permissions_revision } of shared.list()) {
        // Skipping keeps the revision of untouched records as it is. Where grants do go, it rises
        // by one however many there are: 3 becomes 4 even if two go at once.
        if (grants.every(stays)) continue;
        shared.patch(id, {
          grants: grants.filter(stays),
          permissions_revision: permissions_revision + 1,
        });
      }
    }
    for (const { id, grantees, version } of connectionShares(store).list()) {
      if (grantees.every(stays)) continue;
      connectionShares(store).patch(id, { grantees: grantees.filter(stays), version: version + 1 });
    }
  });
}
