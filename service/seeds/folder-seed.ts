import { type FolderRecord, folders } from "../records/folders";
import { creatorGrant, type Grant } from "../records/grants";
import type { Store } from "../store/store";
import { SOWN_AT } from "./canvas-seed";

export interface FolderSeed extends Pick<FolderRecord, "id" | "organization_id" | "name"> {
  readonly creator: string;
  readonly icon?: string | null;
  /** The folder that it lies in, whose access list holds here too unless the folder is closed. */
  readonly parent?: string | null;
  readonly isClosed?: boolean;
  /** Who else may open it. */
  readonly others?: readonly Grant[];
  readonly updated_at?: string;
}

export function sowFolder(store: Store, seed: FolderSeed): void {
  const { creator, icon = null, parent = null, isClosed = false, others = [], ...folder } = seed;
  folders(store).put({
    updated_at: SOWN_AT,
    ...folder,
    parent_id: parent,
    inherit_parent_permissions: parent !== null && !isClosed,
    grants: [creatorGrant(creator), ...others],
    icon,
    icon_file_id: null,
    description: null,
    synthesis_auto_enabled_at: null,
    synthesis_custom_instructions: null,
    created_at: SOWN_AT,
  });
}
