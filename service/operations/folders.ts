/*
 * Lists, creates, changes, shares and deletes folders. Each operation on an existing folder first
 * fetches it with the right it needs, and changes are checked against the folder tree before they
 * are stored. Answers come in a full form for those who can open the folder and a restricted form
 * for those who can't, which also covers people who lose access through their own change. Deletion
 * is a generator that is advanced in small transactions, so it has to expect that records change
 * between its steps.
 */
import type { Folder } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { finishInSteps } from "../long-work/in-steps";
import { canvases, canvasesIn } from "../records/canvases";
import { folderAnswer, restrictedFolderAnswer } from "../records/folder-answers";
import { folderResources, resourcesOf } from "../records/folder-resources";
import { type FolderRecord, folderPath, foldersIn, folders as foldersOf } from "../records/folders";
import { creatorGrant } from "../records/grants";
import type { Person } from "../records/people";
import { effectiveGrants } from "../records/permission-answers";
import { pick } from "../records/pick";
import { removeCanvas } from "../records/remove-canvas";
import { hasWords, searchWords } from "../records/search";
import { checkOwnsAllIn, folderFor, moveInto, placeAfter } from "../rights/canvases-and-folders";
import { ownFileFor } from "../rights/files";
import { canOpen, isOwner } from "../rights/levels";
import { checkHasOwner, withSentGrants } from "../rights/sent-grants";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";
import { recordInvitations } from "./record-invitations";

/** Whatever is asked about a folder is asked of all those above it, for every folder of a list. */
const MAX_DEPTH = 50;

/** Canvases of a folder that is deleted. To store each by itself would take several times as long. */
const REMOVED_AT_ONCE = 20;

export const folders = operations({
  listFolders({ user, query, store, service }) {
    const words = searchWords(query.query);
    const own = foldersOf(store)
      .list()
      .filter((folder) => folder.organization_id === user.organization_id)
      .filter(({ id }) => query.folder_ids?.includes(id) ?? true)
      .map((folder) => ({ folder, depth: folderPath(store, folder.parent_id).length }))
      // Clients build a tree of the one page that they hold, which is nothing without what lies at the top. Beside each
      // other the newest come first: clients put a new folder at the start.
      .sort(
        (one, other) =>
          one.depth - other.depth || other.folder.created_at.localeCompare(one.folder.created_at),
      )
      .map(({ folder }) => folder);
    // A folder has to pass all three: the user's rights, the chosen view and the search words.
    const open = own.filter(
      (folder) =>
        canOpen(store, user, folder) &&
        isInView(store, folder, query.view, user) &&
        hasWords(folder.name, words),
    );
    // The sets compare record objects, not ids, so the path has to hand out the same objects as
    // the list does.
    const opened = new Set(open);
    // Closed folders above an open one keep the tree whole.
    const above = new Set(open.flatMap((folder) => folderPath(store, folder.parent_id)));
    // Filters the sorted list again instead of joining two, which keeps parents before their
    // children. A folder above a match that the user could open, but that failed the view or the
    // words itself, stays out.
    const shown = own.filter(
      (folder) => opened.has(folder) || (above.has(folder) && !canOpen(store, user, folder)),
    );
    return page(shown, query, (folder) =>
      opened.has(folder) ? folderAnswer(service, user, folder) : restrictedFolderAnswer(folder),
    );
  },

  createFolder({ user, body, store, service }) {
    if (body.parent_id) folderFor(store, user, body.parent_id, "editor");
    // A new folder has nothing in it, so its height is 1.
    checkDepth(store, body.parent_id ?? null, 1);
    const now = service.clock.iso();
    const folder = foldersOf(store).put({
      id: createId("folder"),
      organization_id: user.organization_id,
      name: body.name,
      parent_id: body.parent_id ?? null,
      inherit_parent_permissions: Boolean(body.parent_id),
      grants: withSentGrants(service, user, [creatorGrant(user.id)], body.permissions),
      icon: null,
      icon_file_id: null,
      description: null,
      synthesis_auto_enabled_at: null,
      synthesis_custom_instructions: null,
      synthesis_instructed_by: user.id,
      created_at: now,
      updated_at: now,
    });
    recordInvitations(service, user, folder);
    return { data: folderAnswer(service, user, folder) };
  },

  getFolder: ({ user, path, store, service }) => ({
    data: folderAnswer(service, user, folderFor(store, user, path.folder_id, "viewer")),
  }),

  updateFolder({ user, path, body, store, service }) {
    const folder = folderFor(store, user, path.folder_id, "editor");
    if (body.icon_file_id) ownFileFor(store, user, body.icon_file_id);
    // Only a missing parent falls back to the present one. A null is kept and means the top level.
    const { parent_id = folder.parent_id } = body;
    const move = parent_id === folder.parent_id ? {} : moveInto(store, user, folder, parent_id);
    // The path of the new parent includes that parent, so this catches both a move into the folder
    // itself and one into anything below it. Such a loop would leave no way up to the top.
    const isInside = folderPath(store, parent_id).some((each) => each.id === folder.id);
    if (isInside) throw new ServiceError(409, "A folder can't be moved into itself");
    // Checked only for a real move, with everything that moves along. Changes in place are never
    // refused for depth.
    if (parent_id !== folder.parent_id) checkDepth(store, parent_id, heightOf(store, folder));
    const now = service.clock.iso();
    const isSynthesised = body.synthesis_auto_enabled;
    const { name = folder.name, synthesis_custom_instructions: told = folder.synthesis_custom_instructions } =
      body;
    // Sending the present name or instructions again doesn't count, so it leaves the person
    // recorded for the synthesis as it was.
    const isToldAnew = name !== folder.name || told !== folder.synthesis_custom_instructions;
    // The order of the spreads matters: what the move brings overrides the fields before it. New
    // wording also records the user as the one who enabled the synthesis, even if the switch
    // itself wasn't sent.
    const changed = foldersOf(store).patch(folder.id, {
      ...pick(body, "name", "description", "icon", "icon_file_id", "synthesis_custom_instructions"),
      parent_id,
      ...move,
      ...(isSynthesised !== undefined && {
        synthesis_auto_enabled_at: isSynthesised ? now : null,
        synthesis_auto_enabled_by: user.id,
      }),
      // Nobody has the assistant read in another one's name.
      ...(isToldAnew && { synthesis_auto_enabled_by: user.id, synthesis_instructed_by: user.id }),
      updated_at: now,
    });
    return { data: changedFolderAnswer(service, user, changed ?? folder) };
  },

  replaceFolderPermissions({ user, path, body, store, service }) {
    const folder = folderFor(store, user, path.folder_id, "owner");
    // A request that doesn't mention inheritance keeps the present setting.
    const { inherit_parent_permissions = folder.inherit_parent_permissions } = body;
    checkOwnsAllIn(store, user, folder);
    const grants = withSentGrants(service, user, folder.grants, body.permissions);
    // Judges the folder as it would be after the change, before anything is stored. Turning off
    // inheritance can take away an owner just as a new list can.
    checkHasOwner(store, { ...folder, grants, inherit_parent_permissions });
    const changed = foldersOf(store).patch(folder.id, { grants, inherit_parent_permissions }) ?? folder;
    recordInvitations(service, user, changed, folder.grants);
    return { data: changedFolderAnswer(service, user, changed) };
  },

  async deleteFolder({ user, path, query, store }) {
    const folder = folderFor(store, user, path.folder_id, "owner");
    // Nothing is removed yet: a generator runs only once it is advanced. Its position carries over
    // from one round to the next.
    const removal = removeFolder(store, user, folder, query.canvas_action === "delete");
    // Tells whether there is more to do. With 45 steps the first two calls take 20 each and return
    // true; the third takes the last 5, finds the end and returns false.
    const removeSome = () => {
      for (let count = 0; count < REMOVED_AT_ONCE; count++) if (removal.next().done) return false;
      return true;
    };
    await finishInSteps(() => store.transaction(removeSome));
    return { data: null };
  },
});

function checkDepth(store: Store, parentId: string | null, height: number): void {
  // The path of the parent counts the parent too, and is empty for the top level. A folder of
  // height 3 fits under a parent at depth 47, but at depth 48 it would make 51 and is refused.
  if (folderPath(store, parentId).length + height > MAX_DEPTH) {
    throw new ServiceError(409, `Folders can't lie in each other more than ${MAX_DEPTH} deep`);
  }
}

/** How many folders lie in each other here, this one included. */
function heightOf(store: Store, folder: FolderRecord): number {
  // The 0 is for a folder with nothing in it, where the maximum of no numbers would be minus
  // infinity.
  return 1 + Math.max(0, ...foldersIn(store, folder.id).map((inner) => heightOf(store, inner)));
}

/** Whoever shut the door on themselves with a change is told no more of the folder. */
function changedFolderAnswer(service: ServiceContext, user: Person, folder: FolderRecord): Folder {
  // Rights are taken from the record passed in, so callers have to pass the changed one.
  const isOpen = canOpen(service.store, user, folder);
  return isOpen ? folderAnswer(service, user, folder) : restrictedFolderAnswer(folder);
}

/**
 * Others are answered while thousands of canvases go one after the other. The folder itself goes last: if the service ends
 * meanwhile, it can be deleted again. What somebody doesn't own isn't theirs to delete, wherever it lies.
 */
function* removeFolder(
  store: Store,
  user: Person,
  folder: FolderRecord,
  withCanvases: boolean,
): Generator<void, void> {
  // The list is as old as the start of the loop, while every yield may let others work. Each
  // record is therefore read again by its id before it is touched.
  for (const { id } of foldersIn(store, folder.id)) {
    const inner = foldersOf(store).get(id);
    // Somebody may have moved it meanwhile.
    if (inner?.parent_id !== folder.id) continue;
    // Steps of inner folders pass through to the same caller, so they count towards the same 20
    // however deep they lie.
    if (isOwner(store, user, inner)) yield* removeFolder(store, user, inner, withCanvases);
    else {
      const { folderId: parent_id, grants } = placeAfter(store, user, inner, folder);
      foldersOf(store).patch(id, { parent_id, grants });
      yield;
    }
  }
  for (const { id } of canvasesIn(store, folder.id)) {
    const canvas = canvases(store).get(id);
    if (canvas?.folder_id !== folder.id) continue;
    // Canvases are removed only if that was asked for and the user owns them. The others are
    // placed elsewhere with the grants worked out for the new place.
    if (withCanvases && isOwner(store, user, canvas)) removeCanvas(store, id);
    else {
      const { folderId: folder_id, grants } = placeAfter(store, user, canvas, folder);
      canvases(store).patch(id, { folder_id, grants });
    }
    yield;
  }
  // Somebody may have put something there meanwhile.
  if (canvasesIn(store, folder.id).length + foldersIn(store, folder.id).length > 0) {
    // Starts over with the same folder. That run also removes the folder, hence the return right
    // after it.
    yield* removeFolder(store, user, folder, withCanvases);
    return;
  }
  // There is no yield between the check above and the removal of the folder, so nothing can be put
  // into it in that gap.
  for (const resource of resourcesOf(store, folder.id)) folderResources(store).remove(resource.id);
  foldersOf(store).remove(folder.id);
}

function isInView(store: Store, folder: FolderRecord, view: string | undefined, user: Person): boolean {
  if (view === "organization" || view === "private") {
    // Grants from folders above count too, so a folder without one of its own can still be
    // organisation-wide. Each folder is in exactly one of these two views.
    const isOrganisationWide = effectiveGrants(store, folder).some(
      ({ grantee_type }) => grantee_type === "organization",
    );
    return isOrganisationWide === (view === "organization");
  }
  const isCreator = folder.grants.some(
    (grant) => grant.source === "creator" && grant.grantee_user_id === user.id,
  );
  // Any view other than "created", or none at all, lets the folder through.
  return view !== "created" || isCreator;
}
