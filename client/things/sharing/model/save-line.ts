import type { CanvasPermission, PermissionGrant } from "@/api/types";
import {
  type GrantChange,
  grantRequestListsDiffer,
  grantsToRequestBody,
  isSameGrantee,
  withGrantChange,
} from "./grant-requests";

/** Rejects when the list couldn't be saved, after telling the user. */
export type SaveGrants = (list: PermissionGrant[]) => unknown;

/**
 * Saves changes of an access list one after the other. Each save sends the whole list: one that began before the last
 * change was saved and shown would undo it.
 */
export function createSaveLine() {
  let shown: readonly PermissionGrant[] = [];
  /** Saved, but not yet in the list that is shown. */
  let unseen: readonly GrantChange[] = [];
  let last: Promise<unknown> = Promise.resolve();
  const isMissing = (change: GrantChange) =>
    grantRequestListsDiffer([...shown], withGrantChange([...shown], change));

  return {
    /** Takes the list as the service answered it last. */
    show(list: readonly CanvasPermission[]): void {
      shown = grantsToRequestBody(list);
      unseen = unseen.filter(isMissing);
    },
    /** Answers whether the change was saved. */
    save(change: GrantChange, replace: SaveGrants): Promise<boolean> {
      const saving = last.then(async () => {
        await replace(withGrantChange(unseen.reduce(withGrantChange, [...shown]), change));
        unseen = unseen.filter(({ grantee }) => !isSameGrantee(grantee, change.grantee));
        // Already shown, it must not undo what others change from now on.
        if (isMissing(change)) unseen = [...unseen, change];
        return true;
      });
      const saved = saving.catch(() => false);
      last = saved;
      return saved;
    },
  };
}
