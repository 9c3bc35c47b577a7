/*
 * Turns one flat list of permissions into rows for people, groups and the organization's admins.
 * Each list component picks its own kind of entry through entriesOf, so all three can be given the
 * same array, and they return bare rows that need a list element around them. Group and admin rows
 * leave their control to EntryLevel, which decides between a menu and a level that is only read.
 * People's rows get the update function as it is and build their control in UserGrantRow.
 */
import { type ReactNode, use } from "react";
import type { CanvasPermission, PermissionLevel, User } from "@/api/types";
import { capitalize } from "@/client/core/format/words";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { GroupIcon } from "@/client/kit/people/group-icon";
import { isInheritedGrant } from "@/client/things/sharing/model/grants";
import { GrantRow } from "./grant-row";
import { GranteeLevelMenu, PermissionLevelsHiddenContext, ReadOnlyPermissionLevel } from "./permission-level";
import { type UpdateUserPermission, UserGrantRow } from "./user-grant-row";

interface GrantListProps {
  readonly permissions: readonly CanvasPermission[];
  /** Offered for each entry, in this order. */
  readonly levels: readonly PermissionLevel[];
  readonly analyticsCategory: string;
  /** Leaves out what the folder above gives. */
  readonly excludeInherited?: boolean;
}

interface UserGrantListProps extends GrantListProps {
  /** What is shared, inside a sentence: "canvas". */
  readonly entityLabel: string;
  /** Without it the list is only read. */
  readonly updateUserPermission?: UpdateUserPermission | undefined;
  readonly type?: "dialog" | "sidebar";
  /** Of people whose access can't be changed: their e-mail address in place of their level. */
  readonly showsEmailOfFixed?: boolean;
  readonly onNavigateToUserProfile?: (() => void) | undefined;
  /** A further control on every row. */
  readonly userAction?: ((user: User) => ReactNode) | undefined;
}

/** The people who have access by themselves. */
export function UserGrantList({
  permissions,
  levels,
  entityLabel,
  analyticsCategory,
  updateUserPermission,
  type = "dialog",
  showsEmailOfFixed = false,
  excludeInherited = false,
  onNavigateToUserProfile,
  userAction,
}: UserGrantListProps) {
  // Read once here, because showsLevel runs inside the map callback for each entry and only closes
  // over the result.
  const areLevelsHidden = use(PermissionLevelsHiddenContext);
  // Decides the second line of a row. An inherited entry shows its level even when
  // showsEmailOfFixed is set; a fixed direct entry does so only without that flag. A direct editor
  // who can be changed shows the e-mail address, since the level already stands in the row's
  // control. With levels hidden, the address is all that is left.
  const showsLevel = (entry: CanvasPermission) =>
    !areLevelsHidden && (isInheritedGrant(entry) || (isFixed(entry) && !showsEmailOfFixed));
  return entriesOf("user", permissions, excludeInherited).map((entry) => {
    const user = entry.grantee_user;
    // An entry that comes without its user gives no row: the key, the second line and the action
    // all read from the user.
    if (!user) return null;
    // The source is part of the key because one person can have access both directly and from the
    // folder above. Those are two rows, and the id alone would give them the same key.
    return (
      <UserGrantRow
        key={`${user.id} ${entry.source}`}
        entry={entry}
        user={user}
        detail={showsLevel(entry) ? levelName(entry) : user.email}
        levels={levels}
        entityLabel={entityLabel}
        analyticsCategory={analyticsCategory}
        update={updateUserPermission}
        isNarrow={type === "sidebar"}
        onNavigateToUserProfile={onNavigateToUserProfile}
        action={userAction?.(user)}
      />
    );
  });
}

/** Nobody changes the access of whoever made the thing: that needs no explanation. */
function isFixed({ mutable, source }: CanvasPermission): boolean {
  // An unchangeable entry of the creator gives false, so this check alone never puts a level on
  // that person's second line.
  return !mutable && source !== "creator";
}

interface GroupGrantListProps extends GrantListProps {
  /**
   * Gets null as the level when the group's access is to be taken away.
   */
  readonly updateGroupPermission?: ((groupId: string, level: PermissionLevel | null) => unknown) | undefined;
}

export function GroupGrantList({
  permissions,
  levels,
  analyticsCategory,
  updateGroupPermission: update,
  excludeInherited = false,
}: GroupGrantListProps) {
  return entriesOf("group", permissions, excludeInherited).map((entry) => {
    const group = entry.grantee_group;
    if (!group) return null;
    // The update function is wrapped to bind the group's id, but only if there is one. Wrapping it
    // regardless would hand EntryLevel a function in a list that is only read, and a menu would
    // appear.
    return (
      <GrantRow
        key={`${group.id} ${entry.source}`}
        face={
          <IconTile round>
            <GroupIcon icon={group.icon} iconUrl={group.icon_url} />
          </IconTile>
        }
        name={group.name}
        detail="Group"
      >
        <EntryLevel
          entry={entry}
          levels={levels}
          update={update && ((level) => update(group.id, level))}
          analyticsId="group"
          analyticsCategory={analyticsCategory}
        />
      </GrantRow>
    );
  });
}

interface AdminsGrantListProps extends GrantListProps {
  readonly updateAdminsPermission?: ((level: PermissionLevel | null) => unknown) | undefined;
}

/** The organisation's admins: once for what is given here, once for what the folder above gives. */
export function AdminsGrantList({
  permissions,
  levels,
  analyticsCategory,
  updateAdminsPermission,
  excludeInherited = false,
}: AdminsGrantListProps) {
  // Admins have no id of their own, so the source is the key. A direct and an inherited entry make
  // two rows that differ in it.
  return entriesOf("admins", permissions, excludeInherited).map((entry) => (
    <GrantRow key={entry.source} round icon="IconPeopleGear" name="Admins" detail="Organization admins">
      <EntryLevel
        entry={entry}
        levels={levels}
        update={updateAdminsPermission}
        analyticsId="admins"
        analyticsCategory={analyticsCategory}
      />
    </GrantRow>
  ));
}

interface EntryLevelProps {
  readonly entry: CanvasPermission;
  readonly levels: readonly PermissionLevel[];
  readonly update: ((level: PermissionLevel | null) => unknown) | undefined;
  readonly analyticsId: string;
  readonly analyticsCategory: string;
}

/**
 * The rest of the props, both analytics values, goes to the menu untouched.
 */
export function EntryLevel({ entry, levels, update, ...analytics }: EntryLevelProps) {
  const level = entry.permission_level ?? "viewer";
  // Both conditions are needed: an inherited entry can be fixed in a list that is otherwise
  // editable, and a changeable entry can stand in a list without an update function.
  if (!entry.mutable || !update) return <ReadOnlyPermissionLevel level={level} />;
  return (
    <GranteeLevelMenu
      {...analytics}
      level={level}
      levels={levels}
      onChange={update}
      onRemove={() => update(null)}
    />
  );
}

function entriesOf(
  kind: CanvasPermission["grantee_type"],
  permissions: readonly CanvasPermission[],
  excludeInherited: boolean,
): CanvasPermission[] {
  // Filtering keeps the order of the permissions and leaves the caller's array alone. Inherited
  // entries go only when excludeInherited is set.
  return permissions.filter(
    (entry) => entry.grantee_type === kind && !(excludeInherited && isInheritedGrant(entry)),
  );
}

/**
 * A missing level reads as "Viewer", the same fallback that EntryLevel uses.
 */
function levelName({ permission_level = "viewer" }: CanvasPermission): string {
  return capitalize(permission_level);
}
