import type { Folder } from "@/api/types";
import type { ServiceContext } from "../context";
import { fileAnswer, files } from "../files/files";
import { collection, type Store, type StoredRecord } from "../store/store";
import { accessLevel, folderAccess, type Grant, permissionAnswers } from "./access";
import type { Person } from "./people";

export interface FolderRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly parent_id: string | null;
  readonly inherit_parent_permissions: boolean;
  readonly grants: readonly Grant[];
  readonly icon: string | null;
  readonly icon_file_id: string | null;
  readonly description: string | null;
  readonly synthesis_auto_enabled_at: string | null;
  readonly synthesis_custom_instructions: string | null;
  readonly created_at: string;
  readonly updated_at: string;
}

export const folders = collection<FolderRecord>("folders");

export function canOpenFolder(store: Store, person: Person | undefined, folder: FolderRecord): boolean {
  return accessLevel(store, person, folderAccess(folder)) !== null;
}

export function folderAnswer(service: ServiceContext, person: Person, folder: FolderRecord): Folder {
  const icon = folder.icon_file_id && files(service.store).get(folder.icon_file_id);
  return {
    id: folder.id,
    parent_id: folder.parent_id,
    type: "basic",
    name: folder.name,
    icon: folder.icon,
    icon_url: icon ? (fileAnswer(service, icon).signed_url ?? null) : null,
    description: folder.description,
    permissions: permissionAnswers(service, person, folderAccess(folder)),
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

/** The folder itself and those above it, nearest first. */
export function folderPath(store: Store, id: string | null): FolderRecord[] {
  const path: FolderRecord[] = [];
  for (let next = id; next; next = path.at(-1)?.parent_id ?? null) {
    const folder = folders(store).get(next);
    if (!folder || path.includes(folder)) break;
    path.push(folder);
  }
  return path;
}
