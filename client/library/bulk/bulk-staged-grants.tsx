/*
 * Lists the staged grantees in three groups, people, admins and user groups, each with a level
 * that can be changed. It keeps no state: an edit becomes a function from the old list to the new
 * one, which the parent applies to its draft.
 */
import type { CanvasPermission } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";
import { READ_OR_WRITE } from "@/client/things/sharing/dialog/canvas-levels";
import { AdminsGrantList, GroupGrantList, UserGrantList } from "@/client/things/sharing/grants/grant-lists";
import { GrantRowList } from "@/client/things/sharing/grants/grant-row";
import { setAdminsGrant, setGroupGrant, setUserGrant } from "@/client/things/sharing/model/grants";

type Permissions = readonly CanvasPermission[];

interface BulkStagedGrantsProps {
  readonly staged: Permissions;
  /**
   * Takes a function instead of a finished list, so an edit builds on the list it is handed and
   * not on the one this component was rendered with.
   */
  readonly onChange: (change: (staged: Permissions) => Permissions) => void;
}

/** Who was picked, and what they may do with all of the canvases. */
export function BulkStagedGrants({ staged, onChange }: BulkStagedGrantsProps) {
  // Each of the three lists gets all staged grants along with the same levels.
  const list = {
    permissions: staged,
    levels: READ_OR_WRITE,
    analyticsCategory: "bulk-share-canvas-dialog",
  };
  if (staged.length === 0) return null;
  return (
    <GrantRowList aria-label="People to add" className="flex flex-col">
      <UserGrantList
        {...list}
        entityLabel={entityLabels.canvas}
        updateUserPermission={(id, level) => onChange((grants) => setUserGrant(grants, id, level))}
      />
      <AdminsGrantList
        {...list}
        updateAdminsPermission={(level) => onChange((grants) => setAdminsGrant(grants, level))}
      />
      <GroupGrantList
        {...list}
        updateGroupPermission={(id, level) => onChange((grants) => setGroupGrant(grants, id, level))}
      />
    </GrantRowList>
  );
}
