import type { CanvasPermission, PermissionGrant, PermissionLevel } from "@/api/types";
import { isInheritedGrant } from "./grants";

/**
 * An access list in the form in which apps, data stores and the like take the whole of it back. Canvases have a form
 * of their own, which also holds invitations and requests.
 */
export function grantsToRequestBody(list: readonly CanvasPermission[]): PermissionGrant[] {
  return list.filter((entry) => entry.mutable && !isInheritedGrant(entry)).flatMap(requestEntry);
}

function requestEntry(entry: CanvasPermission): PermissionGrant[] {
  const { grantee_type, grantee_user, grantee_group, permission_level } = entry;
  switch (grantee_type) {
    case "user":
      return [{ grantee_type, grantee_user_id: grantee_user?.id, permission_level }];
    case "group":
      return [{ grantee_type, grantee_group_id: grantee_group?.id, permission_level }];
    case "organization":
    case "admins":
      return [{ grantee_type, permission_level }];
    default:
      return [];
  }
}

/** Whether two saves would leave different lists. The order of entries doesn't matter. */
export function grantRequestListsDiffer(
  given: readonly PermissionGrant[],
  changed: readonly PermissionGrant[],
): boolean {
  return listText(given) !== listText(changed);
}

function listText(list: readonly PermissionGrant[]): string {
  const entryText = (entry: PermissionGrant) =>
    JSON.stringify([entry.grantee_type, granteeId(entry), entry.permission_level, entry.send_invitation]);
  return list.map(entryText).sort().join();
}

function granteeId({ grantee_user_id, grantee_group_id, email }: PermissionGrant): string | null {
  return grantee_user_id ?? grantee_group_id ?? email ?? null;
}

/** One grantee's new level. Null takes their access away. */
export interface GrantChange {
  readonly grantee: PermissionGrant;
  readonly level: PermissionLevel | null;
}

export function withGrantChange(
  list: readonly PermissionGrant[],
  { grantee, level }: GrantChange,
): PermissionGrant[] {
  const others = list.filter((entry) => !isSameGrantee(entry, grantee));
  return level ? [...others, { ...grantee, permission_level: level }] : others;
}

export function isSameGrantee(one: PermissionGrant, other: PermissionGrant): boolean {
  return one.grantee_type === other.grantee_type && granteeId(one) === granteeId(other);
}

/** Each changes one grantee's level, or with null takes it away, and answers what saving that answers. */
export interface GrantUpdaters<Result> {
  readonly updateUserPermission: (userId: string, level: PermissionLevel | null) => Result;
  readonly updateGroupPermission: (groupId: string, level: PermissionLevel | null) => Result;
  readonly updateAdminsPermission: (level: PermissionLevel | null) => Result;
  readonly updateOrgPermission: UpdateOrgPermission<Result>;
}

export type UpdateOrgPermission<Result = unknown> = (
  level: PermissionLevel | null,
  /** Tells that the organisation had no access before. */
  options?: { readonly enable?: boolean },
) => Result;

/** For views that save each change at once: every change sends the whole list. */
export function createGrantUpdaters<Result>(
  list: readonly CanvasPermission[],
  save: (list: PermissionGrant[]) => Result,
): GrantUpdaters<Result> {
  return grantUpdaters((change) => save(withGrantChange(grantsToRequestBody(list), change)));
}

/** The same for views that decide themselves which list a change is made in. */
export function grantUpdaters<Result>(make: (change: GrantChange) => Result): GrantUpdaters<Result> {
  return {
    updateUserPermission: (id, level) =>
      make({ grantee: { grantee_type: "user", grantee_user_id: id }, level }),
    updateGroupPermission: (id, level) =>
      make({ grantee: { grantee_type: "group", grantee_group_id: id }, level }),
    updateAdminsPermission: (level) => make({ grantee: { grantee_type: "admins" }, level }),
    updateOrgPermission: (level) => make({ grantee: { grantee_type: "organization" }, level }),
  };
}
