import type { Folder } from "@/api/types";
import { useFolderDialog } from "@/client/library/folders/dialogs/folder-dialog-host";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";

/** What the entries of a folder's menu do where the folder stands among others: each opens its dialog. */
export function useFolderMenuActions(folder: Folder) {
  const showDialog = useFolderDialog();
  const { canEdit } = useFolderShareSummary(folder);
  return {
    onRename: () => showDialog({ kind: "rename", folder }),
    onDelete: () => showDialog({ kind: "delete", folder }),
    onManageAccess: () => showDialog({ kind: "share", folder }),
    onMove: () => showDialog({ kind: "move", folder }),
    onCreateSubfolder: canEdit ? () => showDialog({ kind: "createSubfolder", folder }) : undefined,
  };
}
