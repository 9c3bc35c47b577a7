import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";
import type { Grant } from "./grants";

export interface FolderRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly parent_id: string | null;
  readonly inherit_parent_permissions: boolean;
  /** Who put it into the folder above without owning it: that folder doesn't make them its owner. */
  readonly moved_by?: string | null;
  readonly grants: readonly Grant[];
  readonly icon: string | null;
  readonly icon_file_id: string | null;
  readonly description: string | null;
  readonly synthesis_auto_enabled_at: string | null;
  readonly synthesis_auto_enabled_by?: string;
  readonly synthesis_custom_instructions: string | null;
  /** Who last changed what the assistant is told of it: the instructions, or the folder's name. */
  readonly synthesis_instructed_by?: string;
  /** The canvas that draws the folder's contents together, once somebody has asked for it. */
  readonly synthesis_canvas_id?: string;
  readonly synthesized_at?: string;
  readonly created_at: string;
  readonly updated_at: string;
}

export const folders = collection<FolderRecord>("folders", "synthesis_custom_instructions");

export const foldersIn = lookup(folders, ({ parent_id }) => parent_id);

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
