import type { PermissionLevel } from "@/api/types";
import { reachesLevel } from "@/shared/access/permission-level";
import { forbidden, notFound } from "../contract/service-error";
import { type CanvasRecord, canvases, canvasesIn } from "../records/canvases";
import { type FolderRecord, folders, foldersIn } from "../records/folders";
import { newPerson, type Person, people } from "../records/people";
import { effectiveGrants } from "../records/permission-answers";
import type { Store } from "../store/store";
import { isListing, isMember, isOwner, levelOf, type Reader, type Shared } from "./levels";
import { grantsAfterMove } from "./owners";

/** The canvas, if the person may do that much with it. */
export function canvasFor(
  store: Store,
  person: Reader | undefined,
  id: string,
  needed: PermissionLevel,
): CanvasRecord {
  const canvas = canvases(store).get(id);
  if (!canvas) throw notFound("Canvas", "not_found");
  const level = levelOf(store, person, canvas);
  if (!level) throw forbidden(whyClosed(store, person, canvas), "canvas_access_not_allowed");
  if (!reachesLevel(level, needed)) {
    throw forbidden(
      needed === "owner" ? "Only owners can do this" : "You can view this canvas, not change it",
    );
  }
  if (needed === "editor" && isListing(canvas)) {
    throw forbidden("A listing changes when its automation is published again");
  }
  return canvas;
}

function whyClosed(store: Store, person: Reader | undefined, canvas: CanvasRecord): string {
  const { bounds, ...alone } = person ?? {};
  if (!bounds || !levelOf(store, alone as Person, canvas)) return "You don't have access to this canvas";
  return bounds.isClosed(canvas.id)
    ? "This automation's restrictions keep it from all canvases but its own"
    : "Not everybody who has told the assistant what to do here can open this canvas";
}

/**
 * The canvas, if the person may do that much with what stands beside its text, such as its "history". Whoever has only
 * its link sees the text as it is.
 */
export function memberCanvasFor(
  store: Store,
  person: Person,
  id: string,
  needed: PermissionLevel,
  part: "history" | "library" | "list of proposed changes" | "source" | "transcript" | "usage",
): CanvasRecord {
  const canvas = canvasFor(store, person, id, needed);
  if (!isMember(store, person, canvas)) throw forbidden(`This canvas's ${part} isn't shared with you`);
  return canvas;
}

/** The folder, if it is one of the person's organisation and they may do that much with it. */
export function folderFor(store: Store, person: Person, id: string, needed: PermissionLevel): FolderRecord {
  const folder = folders(store).get(id);
  if (folder?.organization_id !== person.organization_id) throw notFound("Folder", "not_found");
  if (!reachesLevel(levelOf(store, person, folder), needed)) {
    throw forbidden("You don't have access to this folder", "forbidden");
  }
  return folder;
}

/**
 * Checks a move into another folder, or out of any, and answers what is noted with it. Others gain and lose what the new
 * place gives them, so that only owners move something to where that differs. Whoever else moves it doesn't own it
 * afterwards, even in a folder of theirs.
 */
export function moveInto(
  store: Store,
  person: Person,
  item: Shared,
  folderId: string | null,
): Pick<Shared, "moved_by" | "grants"> {
  const folder = folderId ? folderFor(store, person, folderId, "editor") : undefined;
  if (folder && folder.organization_id !== item.organization_id) throw notFound("Folder", "not_found");
  const isOwn = isOwner(store, person, item);
  const moved_by = isOwn ? null : person.id;
  const moved = { ...placedIn(item, folderId), moved_by };
  if (!hasSameAccess(store, item, moved)) {
    if (!isOwn) throw forbidden("Only owners can move this there: other people would gain or lose access");
    checkOwnsAllIn(store, person, item);
  }
  return { moved_by, grants: grantsAfterMove(store, item, moved) };
}

/** Refuses to change who may open a folder while something lies there that somebody else has to decide about. */
export function checkOwnsAllIn(store: Store, person: Person, item: Shared): void {
  const foreign = "parent_id" in item && findForeign(store, person, item);
  if (!foreign) return;
  const name = ("title" in foreign ? foreign.title : foreign.name) || "Untitled";
  throw forbidden(`Only the owners of “${name}” change who can open it. Move it out of this folder first.`);
}

/** Something that is as open as the folder in which it lies, and isn't the person's although the folder is. */
function findForeign(store: Store, person: Person, { id }: FolderRecord): Shared | undefined {
  const folders = foldersIn(store, id).filter((folder) => folder.inherit_parent_permissions);
  const own = [...canvasesIn(store, id), ...folders].find((item) => !isOwner(store, person, item));
  if (own) return own;
  for (const folder of folders) {
    const inner = findForeign(store, person, folder);
    if (inner) return inner;
  }
  return undefined;
}

/** Whether everybody may do the same there, colleagues who are yet to come and visitors included. */
function hasSameAccess(store: Store, before: Shared, after: Shared): boolean {
  const all = [undefined, newPerson("", before.organization_id), ...people(store).list()];
  return (
    all.every((person) => levelOf(store, person, before) === levelOf(store, person, after)) &&
    invitedTo(store, before) === invitedTo(store, after)
  );
}

function invitedTo(store: Store, item: Shared): string {
  const invitations = effectiveGrants(store, item).flatMap(({ grantee_type, email, permission_level }) =>
    grantee_type === "pending_invitation" ? `${email} ${permission_level}` : [],
  );
  return [...new Set(invitations)].sort().join();
}

/**
 * Where something goes whose folder somebody deletes: to the top level. What isn't theirs stays in the folder above if
 * that changes nothing for anybody.
 */
export function placeAfter(
  store: Store,
  person: Person,
  item: Shared,
  { parent_id }: FolderRecord,
): { readonly folderId: string | null; readonly grants: Shared["grants"] } {
  const above = placedIn(item, parent_id);
  const isKept = parent_id !== null && !isOwner(store, person, item) && hasSameAccess(store, item, above);
  const moved = isKept ? above : placedIn(item, null);
  return { folderId: isKept ? parent_id : null, grants: grantsAfterMove(store, item, moved) };
}

function placedIn(item: Shared, folderId: string | null): Shared {
  return "folder_id" in item ? { ...item, folder_id: folderId } : { ...item, parent_id: folderId };
}
