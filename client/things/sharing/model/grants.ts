import type { CanvasPermission, GranteeType, Group, PermissionLevel, User } from "@/api/types";

/** What an access list is made of before it is shared: a kind, a grantee and a level. */
type PartialGrant = Pick<CanvasPermission, "grantee_type"> & Partial<CanvasPermission>;
type Match = (entry: CanvasPermission) => boolean;

/** Levels that a view offers for each kind of grantee, in the order shown. */
export type PermissionLevelsByGrantee = Readonly<
  Record<"user" | "group" | "admins" | "organization", readonly PermissionLevel[]>
>;

/** Completes an entry into one that views offer to change and that a save sends. */
export function makeGrant(entry: PartialGrant): CanvasPermission {
  return { source: "direct", mutable: true, ...entry };
}

/**
 * Changes the level of the entries that match; without any, the entry that `build` gives is added.
 * @param level Null takes the entries out of the list.
 */
export function setGrant(
  list: readonly CanvasPermission[],
  matches: Match,
  level: PermissionLevel | null,
  build?: (level: PermissionLevel) => CanvasPermission | undefined,
): CanvasPermission[] {
  if (level === null) return list.filter((entry) => !matches(entry));
  if (list.some(matches)) {
    return list.map((entry) => (matches(entry) ? { ...entry, permission_level: level } : entry));
  }
  const added = build?.(level);
  return added ? [...list, added] : [...list];
}

/** Gives somebody a level. Whatever they had asked for is answered with it. */
export function setUserGrant(
  list: readonly CanvasPermission[],
  userId: string,
  level: PermissionLevel | null,
  user?: User | null,
): CanvasPermission[] {
  const request = list.find(isRequestOf(userId));
  const record = findUserGrant(list, userId)?.grantee_user ?? request?.grantee_user ?? user;
  return setGrant(removeAccessRequest(list, userId), ownEntry(isOfUser(userId)), level, (permission_level) =>
    record ? makeGrant({ grantee_type: "user", grantee_user: record, permission_level }) : undefined,
  );
}

/** Denies what somebody asked for. What they have already stays theirs. */
export function removeAccessRequest(list: readonly CanvasPermission[], userId: string): CanvasPermission[] {
  return list.filter((entry) => !isRequestOf(userId)(entry));
}

export function setGroupGrant(
  list: readonly CanvasPermission[],
  groupId: string,
  level: PermissionLevel | null,
  group?: Group | null,
): CanvasPermission[] {
  const record = list.find(isOfGroup(groupId))?.grantee_group ?? group;
  return setGrant(list, ownEntry(isOfGroup(groupId)), level, (permission_level) =>
    record ? makeGrant({ grantee_type: "group", grantee_group: record, permission_level }) : undefined,
  );
}

export function setOrganizationGrant(list: readonly CanvasPermission[], level: PermissionLevel | null) {
  return setKindGrant(list, "organization", level);
}

export function setAdminsGrant(list: readonly CanvasPermission[], level: PermissionLevel | null) {
  return setKindGrant(list, "admins", level);
}

/** Anybody who has the link only ever reads. */
export function setPublicGrant(list: readonly CanvasPermission[], isPublic: boolean) {
  return setKindGrant(list, "public", isPublic ? "viewer" : null);
}

function setKindGrant(
  list: readonly CanvasPermission[],
  grantee_type: "organization" | "admins" | "public",
  level: PermissionLevel | null,
): CanvasPermission[] {
  return setGrant(list, ownEntry(isOfKind(grantee_type)), level, (permission_level) =>
    makeGrant({ grantee_type, permission_level }),
  );
}

export function setInvitationGrant(
  list: readonly CanvasPermission[],
  email: string,
  level: PermissionLevel | null,
): CanvasPermission[] {
  return setGrant(list, isOfInvitation(email), level, (permission_level) =>
    makeGrant({ grantee_type: "pending_invitation", email, permission_level }),
  );
}

/** Puts what was picked in a share view into the list. */
export function applyStagedGrants(
  list: readonly CanvasPermission[],
  staged: readonly CanvasPermission[],
): CanvasPermission[] {
  return staged.reduce<CanvasPermission[]>(applyStagedGrant, [...list]);
}

function applyStagedGrant(list: CanvasPermission[], entry: CanvasPermission): CanvasPermission[] {
  const { grantee_type, grantee_user: user, grantee_group: group, email, permission_level } = entry;
  const level = permission_level ?? "viewer";
  if (grantee_type === "user" && user) return setUserGrant(list, user.id, level, user);
  if (grantee_type === "group" && group) return setGroupGrant(list, group.id, level, group);
  if (grantee_type === "organization") return setOrganizationGrant(list, level);
  if (grantee_type === "admins") return setAdminsGrant(list, level);
  if (grantee_type === "pending_invitation" && email) return setInvitationGrant(list, email, level);
  return list;
}

export function findUserGrant(list: readonly CanvasPermission[], userId: string) {
  return list.find(isOfUser(userId));
}

/** The entry that can be changed here, where there is one beside that of the folder above. */
export function findOrganizationGrant(list: readonly CanvasPermission[]): CanvasPermission | undefined {
  const isWanted = isOfKind("organization");
  return list.find(ownEntry(isWanted)) ?? list.find(isWanted);
}

export function hasUserGrant(list: readonly CanvasPermission[], userId: string): boolean {
  return list.some(isOfUser(userId));
}

export function hasGroupGrant(list: readonly CanvasPermission[], groupId: string): boolean {
  return list.some(isOfGroup(groupId));
}

export function hasAdminsGrant(list: readonly CanvasPermission[]): boolean {
  return list.some(isOfKind("admins"));
}

export function isPublicGrant({ grantee_type }: Pick<CanvasPermission, "grantee_type">): boolean {
  return grantee_type === "public";
}

/** It comes from the folder above, where alone it can be changed. */
export function isInheritedGrant({ source, inherited }: CanvasPermission): boolean {
  return inherited === true || source === "inherited";
}

/** Whether two lists let the same people do different things. The order of entries doesn't matter. */
export function permissionListsDiffer(
  given: readonly CanvasPermission[],
  changed: readonly CanvasPermission[],
): boolean {
  return listText(given) !== listText(changed);
}

function listText(list: readonly CanvasPermission[]): string {
  const entryText = (entry: CanvasPermission) =>
    JSON.stringify([grantKey(entry), entry.permission_level, isInheritedGrant(entry)]);
  return list.map(entryText).sort().join();
}

/** Whom an entry is for, such as "user:ID". */
export function grantKey({ grantee_type, grantee_user, grantee_group, email }: CanvasPermission): string {
  const id = grantee_user?.id ?? grantee_group?.id ?? email;
  return id ? `${grantee_type}:${id}` : grantee_type;
}

/**
 * An inherited entry stays as it is: it isn't sent, so a level set on it would be lost. The grantee gets an entry of
 * their own beside it.
 */
function ownEntry(matches: Match): Match {
  return (entry) => !isInheritedGrant(entry) && matches(entry);
}

const isOfKind =
  (kind: GranteeType): Match =>
  (entry) =>
    entry.grantee_type === kind;

const isOfUser =
  (userId: string): Match =>
  (entry) =>
    entry.grantee_type === "user" && entry.grantee_user?.id === userId;

const isRequestOf =
  (userId: string): Match =>
  (entry) =>
    entry.grantee_type === "request_access" && entry.grantee_user?.id === userId;

const isOfGroup =
  (groupId: string): Match =>
  (entry) =>
    entry.grantee_type === "group" && entry.grantee_group?.id === groupId;

const isOfInvitation =
  (email: string): Match =>
  (entry) =>
    entry.grantee_type === "pending_invitation" && entry.email?.toLowerCase() === email.toLowerCase();
