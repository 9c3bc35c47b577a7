import type { Folder } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";
import { CANVAS_LEVELS } from "@/client/things/sharing/dialog/canvas-levels";
import { UserGrantList } from "@/client/things/sharing/grants/grant-lists";
import type { UpdateUserPermission } from "@/client/things/sharing/grants/user-grant-row";

/** What can be given of a folder is what can be given of the canvases in it. */
export const FOLDER_LEVELS = CANVAS_LEVELS;

export const SHARE_FOLDER_CATEGORY = "share-folder-dialog";

interface FolderUserGrantListProps {
  readonly folder: Pick<Folder, "permissions">;
  /** Without it the list is only read. */
  readonly updateUserPermission?: UpdateUserPermission | undefined;
  readonly type?: "dialog" | "sidebar";
  readonly excludeInherited?: boolean;
  readonly onNavigateToUserProfile?: (() => void) | undefined;
}

/** The people who have access to a folder. */
export function FolderUserGrantList({ folder, ...props }: FolderUserGrantListProps) {
  return (
    <UserGrantList
      {...props}
      permissions={folder.permissions ?? []}
      levels={FOLDER_LEVELS.user}
      entityLabel={entityLabels.folder}
      showsEmailOfFixed
      analyticsCategory={SHARE_FOLDER_CATEGORY}
    />
  );
}
