/*
 * Renames a folder through a form that is shared with other items. `RenameForm` collects the name
 * and calls `rename`, which sends it to the server and then brings the cached lists up to date.
 * Failures aren't caught here but passed on to the form.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";
import { RenameForm } from "@/client/library/item-menu/rename-form";

interface RenameFolderDialogProps {
  readonly folder: Folder;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Called only once the server has accepted the name, and before the caches change.
   */
  readonly onRename?: () => void;
}

/**
 * The form is keyed by the folder's name, so it starts over with the new value if that name
 * changes while it is open.
 */
export function RenameFolderDialog({ folder, open, onOpenChange, onRename }: RenameFolderDialogProps) {
  const queryClient = useQueryClient();
  const update = useApiMutation("patch", "/folders/{folder_id}");
  const rename = async (name: string) => {
    // A rejection leaves `rename` at this point, so neither the callback nor the caches see a
    // refused name. The form shows the message and keeps what was typed.
    const { data } = await update.mutateAsync({ params: { path: { folder_id: folder.id } }, body: { name } });
    onRename?.();
    syncFolderCaches(queryClient, folder, data);
  };
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-md">
        <DialogHeader>
          <DialogTitle>Rename {entityLabels.folder}</DialogTitle>
          <DialogDescription className="sr-only">Enter a new name for “{folder.name}”.</DialogDescription>
        </DialogHeader>
        <RenameForm
          key={folder.name}
          name={folder.name}
          placeholder={`Enter ${entityLabels.folder} name...`}
          analyticsIds={{ input: "rename-folder-input", cancel: "cancel-rename", save: "save-rename" }}
          analyticsCategory="rename-folder-dialog"
          onRename={rename}
          onClose={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  );
}
