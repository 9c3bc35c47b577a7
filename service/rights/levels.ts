import type { PermissionLevel } from "@/api/types";
import { reachesLevel } from "@/shared/access/permission-level";
import type { CanvasRecord } from "../records/canvases";
import { type FolderRecord, folders } from "../records/folders";
import type { Grant } from "../records/grants";
import { isGroupMember } from "../records/groups";
import type { Person } from "../records/people";
import type { Store, StoredRecord } from "../store/store";
import { onceFor } from "./once-a-reading";

/** What has an access list of its own and may take over that of the folder above it. */
export type Shared = CanvasRecord | FolderRecord;

/** What lies in no folder, such as an app: its own access list says everything. */
export interface SharedAlone extends StoredRecord {
  readonly organization_id: string;
  readonly grants: readonly Grant[];
  readonly moved_by?: undefined;
}

export type WithGrants = Shared | SharedAlone;

/**
 * Somebody as the assistant works for them. Where others have a say in what it does, it opens only what all of them may
 * open: else one would read, by way of the assistant, what only another one may.
 */
export interface Reader extends Person {
  readonly bounds?: {
    readonly others: readonly Person[];
    /** The canvases and the chat in which it works: there only the reader's own rights count. */
    readonly home: readonly string[];
    /** Whether restrictions close a canvas or folder. */
    readonly isClosed: (id: string) => boolean;
  };
}

/** What somebody may do with a canvas or folder; null when they may not open it. Nobody signed in is a visitor. */
export function levelOf(store: Store, person: Reader | undefined, item: WithGrants): PermissionLevel | null {
  return levelWithin(store, person, item, isForAnybody);
}

export function canOpen(store: Store, person: Reader | undefined, item: Shared): boolean {
  return levelOf(store, person, item) !== null;
}

export function canChange(store: Store, person: Reader | undefined, item: Shared): boolean {
  return !isListing(item) && reachesLevel(levelOf(store, person, item), "editor");
}

/** Whether somebody may write in a canvas. What an installed automation is told comes from its listing alone. */
export function canWrite(store: Store, person: Reader | undefined, canvas: CanvasRecord): boolean {
  return !canvas.installed_from && canChange(store, person, canvas);
}

/** What the Marketplace offers changes only by a new version, which an admin may have to approve. */
export function isListing(item: Shared): boolean {
  return "canvas_type" in item && item.canvas_type === "agent_template";
}

export function isOwner(store: Store, person: Reader | undefined, item: WithGrants): boolean {
  return levelOf(store, person, item) === "owner";
}

/** Whether somebody is one of those with whom it is shared, not only anybody who has the link. */
export function isMember(store: Store, person: Reader | undefined, item: Shared): boolean {
  return levelWithin(store, person, item, isForMembers) !== null;
}

/** Whether the assistant takes up what is a reader's own and nobody else's. */
export function opensOwn({ bounds }: Reader, id: string): boolean {
  return !bounds || bounds.home.includes(id);
}

/** The folder whose access list holds here too. */
export function folderAbove(store: Store, item: WithGrants): FolderRecord | undefined {
  const id = folderIdAbove(item);
  return id ? folders(store).get(id) : undefined;
}

export function folderIdAbove(item: WithGrants): string | null {
  if ("folder_id" in item) return item.folder_id;
  return "parent_id" in item && item.inherit_parent_permissions ? item.parent_id : null;
}

const isForAnybody = () => true;
const isForMembers = (grant: Grant) => grant.grantee_type !== "public";

/** What a reader may do, and all who have a say with them. */
function levelWithin(
  store: Store,
  person: Reader | undefined,
  item: WithGrants,
  counts: (grant: Grant) => boolean,
): PermissionLevel | null {
  const level = highestLevel(store, active(person), item, counts);
  const { bounds } = person ?? {};
  if (!level || !bounds || bounds.home.includes(item.id)) return level;
  if (("folder_id" in item || "parent_id" in item) && bounds.isClosed(item.id)) return null;
  return bounds.others.reduce<PermissionLevel | null>((lowest, other) => {
    const theirs = lowest && highestLevel(store, active(other), item, counts);
    return lowest && reachesLevel(theirs, lowest) ? lowest : theirs;
  }, level);
}

/** From the item upwards, and no further than needed: lists ask this for every canvas there is. */
function highestLevel(
  store: Store,
  person: Person | undefined,
  item: WithGrants,
  counts: (grant: Grant) => boolean,
): PermissionLevel | null {
  let level: PermissionLevel | null = null;
  for (const grant of item.grants) {
    if (reachesLevel(level, grant.permission_level) || !counts(grant)) continue;
    if (reaches(store, grant, person, item.organization_id)) level = grant.permission_level;
  }
  const folder = level === "owner" ? undefined : folderAbove(store, item);
  const above = folder ? levelInFolder(store, person, folder, counts) : null;
  const inherited = above === "owner" && person && item.moved_by === person.id ? "editor" : above;
  return inherited && !reachesLevel(level, inherited) ? inherited : level;
}

function levelInFolder(
  store: Store,
  person: Person | undefined,
  folder: FolderRecord,
  counts: (grant: Grant) => boolean,
): PermissionLevel | null {
  const key = `level ${counts === isForMembers} ${person?.id} ${folder.id}`;
  return onceFor(key, () => highestLevel(store, person, folder, counts));
}

/** Who was disabled is a visitor like any other. */
function active(person: Person | undefined): Person | undefined {
  return person?.status === "active" ? person : undefined;
}

function reaches(store: Store, grant: Grant, person: Person | undefined, organizationId: string): boolean {
  const isColleague = person?.organization_id === organizationId;
  switch (grant.grantee_type) {
    case "public":
      return true;
    case "user":
      return person !== undefined && grant.grantee_user_id === person.id;
    case "group":
      return person !== undefined && isGroupMember(store, grant.grantee_group_id, person);
    case "organization":
      return isColleague;
    case "admins":
      return isColleague && person?.role === "admin";
    default:
      return false;
  }
}
