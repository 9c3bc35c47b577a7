import { createId } from "@/shared/identifiers";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { ownFile } from "../files/access";
import { accessLevel, allows, folderAccess, grantsFrom } from "../records/access";
import { canvases } from "../records/canvases";
import {
  canOpenFolder,
  type FolderRecord,
  folderAnswer,
  folderPath,
  folders as foldersIn,
  restrictedFolderAnswer,
} from "../records/folders";
import type { Person } from "../records/people";
import { pick } from "../records/pick";
import { hasWords, searchWords } from "../records/search";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

export const folders = operations({
  listFolders({ user, query, store, service }) {
    const words = searchWords(query.query);
    const own = foldersIn(store)
      .list()
      .filter((folder) => folder.organization_id === user.organization_id);
    const open = own.filter(
      (folder) =>
        canOpenFolder(store, user, folder) &&
        isInView(folder, query.view, user) &&
        hasWords(folder.name, words),
    );
    const opened = new Set(open);
    // Closed folders above an open one keep the tree whole.
    const above = new Set(open.flatMap((folder) => folderPath(store, folder.parent_id)));
    const shown = own.filter(
      (folder) => opened.has(folder) || (above.has(folder) && !canOpenFolder(store, user, folder)),
    );
    return page(shown, query, (folder) =>
      opened.has(folder) ? folderAnswer(service, user, folder) : restrictedFolderAnswer(folder),
    );
  },

  createFolder({ user, body, store, service }) {
    if (body.parent_id) folderFor(store, user, body.parent_id, "editor");
    const now = new Date(service.clock.now()).toISOString();
    const folder = foldersIn(store).put({
      id: createId("folder"),
      organization_id: user.organization_id,
      name: body.name,
      parent_id: body.parent_id ?? null,
      inherit_parent_permissions: Boolean(body.parent_id),
      grants: grantsFrom(user.id, body.permissions),
      icon: null,
      icon_file_id: null,
      description: null,
      synthesis_auto_enabled_at: null,
      synthesis_custom_instructions: null,
      created_at: now,
      updated_at: now,
    });
    return { data: folderAnswer(service, user, folder) };
  },

  getFolder: ({ user, path, store, service }) => ({
    data: folderAnswer(service, user, folderFor(store, user, path.folder_id, "viewer")),
  }),

  updateFolder({ user, path, body, store, service }) {
    const folder = folderFor(store, user, path.folder_id, "editor");
    if (body.icon_file_id) ownFile(store, user, body.icon_file_id);
    if (body.parent_id) {
      folderFor(store, user, body.parent_id, "editor");
      const isInside = folderPath(store, body.parent_id).some((each) => each.id === folder.id);
      if (isInside) throw new ServiceError(409, "A folder can't be moved into itself");
    }
    const now = new Date(service.clock.now()).toISOString();
    const isSynthesised = body.synthesis_auto_enabled;
    const changed = foldersIn(store).patch(folder.id, {
      ...pick(
        body,
        "name",
        "description",
        "icon",
        "icon_file_id",
        "parent_id",
        "synthesis_custom_instructions",
      ),
      ...(isSynthesised !== undefined && { synthesis_auto_enabled_at: isSynthesised ? now : null }),
      updated_at: now,
    });
    return { data: folderAnswer(service, user, changed ?? folder) };
  },

  deleteFolder({ user, path, query, store }) {
    const folder = folderFor(store, user, path.folder_id, "owner");
    const all = foldersIn(store).list();
    const gone = all.filter((each) => folderPath(store, each.id).some(({ id }) => id === folder.id));
    const ids = new Set(gone.map(({ id }) => id));
    store.transaction(() => {
      for (const canvas of canvases(store).list()) {
        if (!canvas.folder_id || !ids.has(canvas.folder_id)) continue;
        if (query.canvas_action === "delete") canvases(store).remove(canvas.id);
        else canvases(store).patch(canvas.id, { folder_id: null });
      }
      for (const id of ids) foldersIn(store).remove(id);
    });
    return { data: null };
  },
});

function folderFor(
  store: Store,
  user: Person,
  id: string,
  needed: "viewer" | "editor" | "owner",
): FolderRecord {
  const folder = foldersIn(store).get(id);
  if (!folder || folder.organization_id !== user.organization_id) throw notFound("Folder", "not_found");
  const level = accessLevel(store, user, folderAccess(folder));
  if (!allows(level, needed)) throw forbidden("You don't have access to this folder", "forbidden");
  return folder;
}

function isInView(folder: FolderRecord, view: string | undefined, user: Person): boolean {
  const isOrganisationWide = folder.grants.some((grant) => grant.grantee_type === "organization");
  if (view === "organization") return isOrganisationWide;
  if (view === "private") return !isOrganisationWide;
  const isCreator = folder.grants.some(
    (grant) => grant.source === "creator" && grant.grantee_user_id === user.id,
  );
  return view !== "created" || isCreator;
}
