/*
 * Turns a stored folder into what the API sends, either in full or as a bare stub. Neither form
 * checks whether the person may look, so the caller has to choose between them.
 */
import type { Folder } from "@/api/types";
import type { ServiceContext } from "../context";
import { pictureAddress } from "../files/files";
import { levelOf } from "../rights/levels";
import type { FolderRecord } from "./folders";
import type { Person } from "./people";
import { permissionAnswers } from "./permission-answers";

/**
 * Permissions and level are worked out for this person, so the answer doesn't hold for anybody
 * else.
 */
export function folderAnswer(service: ServiceContext, person: Person, folder: FolderRecord): Folder {
  // Fields are named one by one, which keeps moved_by, synthesis_instructed_by and the raw grants
  // out of the answer.
  return {
    id: folder.id,
    parent_id: folder.parent_id,
    type: "basic",
    name: folder.name,
    icon: folder.icon,
    icon_url: pictureAddress(service, folder.icon_file_id),
    description: folder.description,
    permissions: permissionAnswers(service, person, folder),
    current_permission_level: levelOf(service.store, person, folder),
    synthesis_auto_enabled_at: folder.synthesis_auto_enabled_at,
    synthesis_custom_instructions: folder.synthesis_custom_instructions,
    inherit_parent_permissions: folder.inherit_parent_permissions,
    created_at: folder.created_at,
    updated_at: folder.updated_at,
  };
}

/** Keeps the tree whole where somebody may not look; its name stays hidden. */
export function restrictedFolderAnswer(folder: FolderRecord): Folder {
  return { id: folder.id, parent_id: folder.parent_id, type: "restricted", name: "" };
}
