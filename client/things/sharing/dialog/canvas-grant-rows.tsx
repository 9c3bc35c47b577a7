/*
 * Binds the shared grant lists for people, groups and admins to a canvas: each wrapper supplies
 * the permissions, the levels on offer and the analytics category. Other props, such as the update
 * function and excludeInherited, pass straight through. The spread comes first, so the values set
 * here win over a prop of the same name.
 */
import type { Canvas, PermissionLevel } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";
import { AdminsGrantList, GroupGrantList, UserGrantList } from "@/client/things/sharing/grants/grant-lists";
import type { UpdateUserPermission } from "@/client/things/sharing/grants/user-grant-row";
import { CANVAS_LEVELS, SHARE_CATEGORY } from "./canvas-levels";

interface GrantRowsProps {
  /**
   * Just the permissions are needed, so a canvas with drafts applied does as well as a loaded one.
   * A missing list counts as empty.
   */
  readonly canvas: Pick<Canvas, "permissions">;
  /** Leaves out what the canvas's folder gives. */
  readonly excludeInherited?: boolean;
}

interface UserGrantRowsProps extends GrantRowsProps {
  readonly updateUserPermission: UpdateUserPermission;
  readonly onNavigateToUserProfile?: (() => void) | undefined;
}

/**
 * The list goes down unfiltered, as in the two wrappers below; which entries become rows is up to
 * the list component.
 */
export function UserGrantRows({ canvas, ...props }: UserGrantRowsProps) {
  return (
    <UserGrantList
      {...props}
      permissions={canvas.permissions ?? []}
      levels={CANVAS_LEVELS.user}
      entityLabel={entityLabels.canvas}
      showsEmailOfFixed
      analyticsCategory={SHARE_CATEGORY}
    />
  );
}

interface GroupGrantRowsProps extends GrantRowsProps {
  readonly updateGroupPermission: (groupId: string, level: PermissionLevel | null) => unknown;
}

export function GroupGrantRows({ canvas, ...props }: GroupGrantRowsProps) {
  return (
    <GroupGrantList
      {...props}
      permissions={canvas.permissions ?? []}
      levels={CANVAS_LEVELS.group}
      analyticsCategory={SHARE_CATEGORY}
    />
  );
}

interface AdminsGrantRowsProps extends GrantRowsProps {
  readonly updateAdminsPermission: (level: PermissionLevel | null) => unknown;
}

export function AdminsGrantRows({ canvas, ...props }: AdminsGrantRowsProps) {
  return (
    <AdminsGrantList
      {...props}
      permissions={canvas.permissions ?? []}
      levels={CANVAS_LEVELS.admins}
      analyticsCategory={SHARE_CATEGORY}
    />
  );
}
