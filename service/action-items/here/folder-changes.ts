/*
 * Makes or changes a folder as a card says, with the rights of whoever accepts it. A new folder is
 * created with its name and parent only and then goes through the same `update` as an existing
 * one, which sets the rest; if that fails, it is removed again. Only a new folder leaves its id in
 * memory, and it is taken back only while nothing is in it.
 */
import { z } from "zod";
import type { FolderUpdate } from "@/api/types";
import { canvasesIn } from "../../records/canvases";
import { resourcesOf } from "../../records/folder-resources";
import { folders, foldersIn } from "../../records/folders";
import { folderFor } from "../../rights/canvases-and-folders";
import { changedSince, defineChange, type Work } from "./change-here";
import { folderReference, name, place, text } from "./fields";

const FOLDER = z.object({
  /** Only null makes a new one: a proposal that doesn't say what it changes must not make a second one. */
  folder_reference: folderReference.nullable(),
  name,
  icon: text,
  description: text,
  parent: place,
  inherit_parent_permissions: z.boolean().nullish(),
});

export const folderChange = defineChange(FOLDER, {
  async make(work, { folder_reference, name, icon, description, parent, inherit_parent_permissions }) {
    const { service, person } = work;
    const details = { name, description, icon: icon.trim() || null };
    // The top level has no parent to inherit from, so what the card says about it is dropped
    // there. Undefined leaves inheritance as it is.
    const inherits = parent === null ? undefined : (inherit_parent_permissions ?? undefined);
    if (folder_reference) {
      await update(work, folder_reference, { ...details, parent_id: parent }, inherits);
      return { path: `/folders/${folder_reference}`, memory: null };
    }
    const { data } = await service.perform(person, "createFolder", { body: { name, parent_id: parent } });
    try {
      await update(work, data.id, details, inherits);
    } catch (error) {
      // Whoever mends what was wrong accepts it again, and would have two.
      await remove(work, data.id);
      throw error;
    }
    return { path: `/folders/${data.id}`, memory: { folder_id: data.id } };
  },
  takeBack(work, made) {
    const { store } = work.service;
    const folder = folders(store).get(made?.folder_id ?? "");
    if (!folder) return undefined;
    const belongings = [canvasesIn, foldersIn, resourcesOf];
    // One canvas, folder or resource inside is enough to keep the folder.
    if (belongings.some((inside) => inside(store, folder.id).length > 0)) {
      throw changedSince(`“${folder.name}”`);
    }
    return remove(work, folder.id);
  },
});

async function update(
  { service, person }: Work,
  folder_id: string,
  body: FolderUpdate,
  inherits: boolean | undefined,
): Promise<void> {
  const path = { folder_id };
  // Read before the update, so that the comparison and the grants sent on below are those from
  // before the change.
  const { grants, inherit_parent_permissions: before } = folderFor(
    service.store,
    person,
    folder_id,
    "editor",
  );
  const isOpenedOrClosed = inherits !== undefined && inherits !== before;
  // Asked before anything is changed.
  if (isOpenedOrClosed) folderFor(service.store, person, folder_id, "owner");
  await service.perform(person, "updateFolder", { path, body });
  if (!isOpenedOrClosed) return;
  // The grants go along as they were read, so that only inheritance changes.
  await service.perform(person, "replaceFolderPermissions", {
    path,
    body: { permissions: [...grants], inherit_parent_permissions: inherits },
  });
}

function remove({ service, person }: Work, folder_id: string) {
  return service.perform(person, "deleteFolder", {
    path: { folder_id },
    query: { canvas_action: "move_to_root" },
  });
}
