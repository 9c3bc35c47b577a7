import { useEffect, useRef } from "react";
import type { RevisionedPermissionsUpdate } from "@/api/types";
import type { SaveGrants } from "@/client/things/sharing/model/save-line";

interface PermissionListAnswer {
  readonly data: { readonly permissions_revision: number };
}

/**
 * Saves a whole access list under the revision that it was made from: the service refuses it when others have changed
 * the list meanwhile, instead of losing what they did.
 * @param shownRevision Of the list that the editor shows.
 */
export function usePermissionListSave(
  shownRevision: number,
  save: (update: RevisionedPermissionsUpdate) => Promise<PermissionListAnswer>,
): SaveGrants {
  const revision = useRef(shownRevision);
  // The editor takes over a new list in an effect, too.
  useEffect(() => {
    revision.current = shownRevision;
  }, [shownRevision]);
  return async (permissions) => {
    const { data } = await save({ expected_revision: revision.current, permissions });
    // The next change may be on its way before the answer is drawn.
    revision.current = data.permissions_revision;
  };
}
