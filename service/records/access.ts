/*
 * Works out who may do what with a canvas or folder. An item's own entries are joined with those
 * of the folders it inherits from, then the entries that reach a person are picked, and the
 * highest level among them counts. No entry can take away what another gives. The same joined list
 * feeds the answers that show an access list, and folders go through folderAccess first to take
 * the common shape.
 */
import type { CanvasPermission, GranteeType, PermissionGrant, PermissionLevel } from "@/api/types";
import type { ServiceContext } from "../context";
import type { Store } from "../store/store";
import { folders } from "./folders";
import { groupAnswer, groups, isGroupMember } from "./groups";
import { type Person, people, userAnswer } from "./people";

/** One entry of an access list. */
export interface Grant {
  readonly grantee_type: GranteeType;
  readonly grantee_user_id?: string | null;
  readonly grantee_group_id?: string | null;
  readonly email?: string | null;
  readonly permission_level: PermissionLevel;
  /**
   * The creator's entry can't be changed through the list: permissionAnswers reports it as not
   * mutable.
   */
  readonly source: "creator" | "direct";
}

/** A canvas or folder: what has an access list of its own and may take over that of the folder above it. */
export interface Shared {
  readonly organization_id: string;
  readonly grants: readonly Grant[];
  /** The folder whose entries hold here too. */
  readonly inherits_from: string | null;
}

/**
 * Worked out on reading and not part of a stored entry, as it depends on the item from which one
 * looks.
 */
interface EffectiveGrant extends Grant {
  readonly inherited: boolean;
}

/**
 * Only the order of the numbers counts: accessLevel and allows compare them.
 */
const RANK: Record<PermissionLevel, number> = { viewer: 1, editor: 2, owner: 3 };

/**
 * Climbs from folder to folder until one doesn't inherit or can't be found. It has no other stop,
 * so folders must not form a loop.
 */
export function effectiveGrants(store: Store, item: Shared): EffectiveGrant[] {
  const own = item.grants.map((grant) => ({ ...grant, inherited: false }));
  const folder = item.inherits_from ? folders(store).get(item.inherits_from) : undefined;
  const above = folder ? effectiveGrants(store, folderAccess(folder)) : [];
  // Overwrites the mark from the call above: an entry two folders up was that folder's own there,
  // but is inherited here. Own entries come first.
  return [...own, ...above.map((grant) => ({ ...grant, inherited: true }))];
}

/** What somebody may do with a canvas or folder; null when they may not open it. Nobody signed in is a visitor. */
export function accessLevel(store: Store, person: Person | undefined, item: Shared): PermissionLevel | null {
  // The organization is the item's, also for entries that come from a folder above.
  const levels = effectiveGrants(store, item)
    .filter((grant) => reaches(store, grant, person, item.organization_id))
    .map((grant) => grant.permission_level);
  // Highest first: a public viewer entry (1) and a group's editor entry (2) give editor. With no
  // entry left, the result is null.
  return levels.sort((a, b) => RANK[b] - RANK[a])[0] ?? null;
}

/** Whether somebody belongs to the readers, not only anybody who has the link. */
export function isMember(store: Store, person: Person | undefined, item: Shared): boolean {
  // Public entries reach everybody, so with them any visitor would pass as a member.
  const grants = effectiveGrants(store, item).filter((grant) => grant.grantee_type !== "public");
  return grants.some((grant) => reaches(store, grant, person, item.organization_id));
}

/**
 * A higher level includes the lower ones: an owner (3) passes where an editor (2) is needed, a
 * viewer (1) doesn't.
 */
export function allows(level: PermissionLevel | null, needed: PermissionLevel): boolean {
  return level !== null && RANK[level] >= RANK[needed];
}

export function folderAccess(folder: {
  readonly organization_id: string;
  readonly grants: readonly Grant[];
  readonly parent_id: string | null;
  readonly inherit_parent_permissions: boolean;
}): Shared {
  // Without inheritance the chain ends at this folder, which also cuts off whatever lies above its
  // parent.
  return { ...folder, inherits_from: folder.inherit_parent_permissions ? folder.parent_id : null };
}

export function creatorGrant(userId: string): Grant {
  return { grantee_type: "user", grantee_user_id: userId, permission_level: "owner", source: "creator" };
}

/** The entries of a new list as they are stored, beside the creator's own. */
export function grantsFrom(userId: string, sent: readonly PermissionGrant[] = []): Grant[] {
  // Entries sent for the creator are dropped, so the list can neither lower their level nor name
  // them twice.
  const others = sent.filter((grant) => grant.grantee_user_id !== userId);
  // An entry sent without a level becomes a viewer's, the lowest, and is stored as "direct"
  // whatever was sent.
  return [
    creatorGrant(userId),
    ...others.map((grant) => ({
      grantee_type: grant.grantee_type,
      grantee_user_id: grant.grantee_user_id ?? null,
      grantee_group_id: grant.grantee_group_id ?? null,
      email: grant.email ?? null,
      permission_level: grant.permission_level ?? "viewer",
      source: "direct" as const,
    })),
  ];
}

export function permissionAnswers(service: ServiceContext, person: Person, item: Shared): CanvasPermission[] {
  // Asked once for the person who looks at the list; only an owner sees entries marked as mutable.
  const isOwner = accessLevel(service.store, person, item) === "owner";
  return effectiveGrants(service.store, item).map((grant) => {
    // A group or person that can't be found becomes null in the answer, while the entry itself
    // stays in the list.
    const group = grant.grantee_group_id ? groups(service.store).get(grant.grantee_group_id) : undefined;
    const grantee = grant.grantee_user_id ? people(service.store).get(grant.grantee_user_id) : undefined;
    return {
      grantee_type: grant.grantee_type,
      grantee_user: grantee ? userAnswer(service, grantee) : null,
      grantee_group: group ? groupAnswer(service, group) : null,
      email: grant.email ?? null,
      permission_level: grant.permission_level,
      source: grant.inherited ? "inherited" : grant.source,
      inherited: grant.inherited,
      mutable: isOwner && !grant.inherited && grant.source !== "creator",
    };
  });
}

function reaches(store: Store, grant: Grant, person: Person | undefined, organizationId: string): boolean {
  // False for a visitor, whose organization is undefined.
  const isColleague = person?.organization_id === organizationId;
  switch (grant.grantee_type) {
    case "public":
      return true;
    // The organization isn't compared here, so an entry by name also lets in somebody from another
    // one.
    case "user":
      return person !== undefined && grant.grantee_user_id === person.id;
    case "group":
      return person !== undefined && isGroupMember(store, grant.grantee_group_id, person);
    case "organization":
      return isColleague;
    // An admin of another organization isn't reached: the role counts only together with the
    // item's own organization.
    case "admins":
      return isColleague && person?.role === "admin";
    // A request for access ends here: it stands in the list but opens nothing until another entry
    // does.
    default:
      return false;
  }
}
