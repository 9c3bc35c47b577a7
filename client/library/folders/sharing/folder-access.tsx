/*
 * Shows who may do what with a folder as rows and a select, and turns each edit into a key and a
 * function. It keeps no state: the function takes a permission list and returns the changed one,
 * and the caller decides which list that is and when it is saved. Leaving out onChange makes all
 * of it read-only.
 */
import type { CanvasPermission, PermissionLevel } from "@/api/types";
import { AdminsGrantList, GroupGrantList } from "@/client/things/sharing/grants/grant-lists";
import { GrantRowList } from "@/client/things/sharing/grants/grant-row";
import { OrganizationGrantSelect } from "@/client/things/sharing/grants/organization-grant-select";
import {
  setAdminsGrant,
  setGroupGrant,
  setOrganizationGrant,
  setUserGrant,
} from "@/client/things/sharing/model/grants";
import { FOLDER_LEVELS, FolderUserGrantList, SHARE_FOLDER_CATEGORY } from "./folder-user-grant-list";

/**
 * Read-only, so a change has to build a new list.
 */
type Permissions = readonly CanvasPermission[];

interface FolderGrantRowsProps {
  readonly label: string;
  readonly permissions: Permissions;
  /** Without it the rows are only read. The key says whom the change is about. */
  readonly onChange?: ((key: string, change: (list: Permissions) => Permissions) => void) | undefined;
  readonly onNavigateToUserProfile?: (() => void) | undefined;
}

/** People, admins and groups, each with what they may do with a folder. */
export function FolderGrantRows({
  label,
  permissions,
  onChange,
  onNavigateToUserProfile,
}: FolderGrantRowsProps) {
  const common = { permissions, analyticsCategory: SHARE_FOLDER_CATEGORY };
  // The keys tell the edits apart: "user:" or "group:" with the id, or plain "admins". Each update
  // prop is undefined without onChange, and the user list gets a copy because Permissions can't be
  // handed on as a mutable array.
  return (
    <GrantRowList aria-label={label} className="flex flex-col">
      <FolderUserGrantList
        folder={{ permissions: [...permissions] }}
        updateUserPermission={
          onChange && ((id, level) => onChange(`user:${id}`, (list) => setUserGrant(list, id, level)))
        }
        onNavigateToUserProfile={onNavigateToUserProfile}
      />
      <AdminsGrantList
        {...common}
        levels={FOLDER_LEVELS.admins}
        updateAdminsPermission={
          onChange && ((level) => onChange("admins", (list) => setAdminsGrant(list, level)))
        }
      />
      <GroupGrantList
        {...common}
        levels={FOLDER_LEVELS.group}
        updateGroupPermission={
          onChange && ((id, level) => onChange(`group:${id}`, (list) => setGroupGrant(list, id, level)))
        }
      />
    </GrantRowList>
  );
}

/** Whether everybody in the organisation gets into a folder. */
export function FolderOrganizationSelect({
  permissions,
  onChange,
}: Pick<FolderGrantRowsProps, "permissions" | "onChange">) {
  // A null level is passed on like any other. `set` always exists, so it is held back below when
  // there is no onChange; otherwise the select would look editable and do nothing.
  const set = (level: PermissionLevel | null) =>
    onChange?.("organization", (list) => setOrganizationGrant(list, level));
  return (
    <OrganizationGrantSelect
      permissions={permissions}
      levels={FOLDER_LEVELS.organization}
      defaultLevel="viewer"
      updateOrgPermission={onChange && set}
      analyticsCategory={SHARE_FOLDER_CATEGORY}
    />
  );
}
