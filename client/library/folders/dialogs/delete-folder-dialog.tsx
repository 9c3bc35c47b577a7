/*
 * Asks for confirmation before a folder is deleted and lets the user choose what happens to its
 * canvases. The switch drives both the warning text and the `canvas_action` sent to the server.
 * After the server agrees, the caller's `onDelete` runs to its end and only then are the cached
 * folder lists updated. A failure at any of these steps ends in an error toast.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Folder } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Switch } from "@/client/kit/forms/switch";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";

const ANALYTICS_CATEGORY = "delete-folder-dialog";

interface DeleteFolderDialogProps {
  readonly folder: Folder;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** Leaves the folder's page before the folder goes. */
  readonly onDelete?: () => unknown;
}

/** Asks what becomes of the canvases, too. Each opening is a new one. */
export function DeleteFolderDialog({ folder, open, onOpenChange, onDelete }: DeleteFolderDialogProps) {
  const queryClient = useQueryClient();
  const remove = useApiMutation("delete", "/folders/{folder_id}");
  // Off at first, so canvases are kept unless the user decides otherwise.
  const [withCanvases, setWithCanvases] = useState(false);
  const { data: hasInner = false } = useQuery({
    ...allFoldersQueryOptions,
    enabled: open,
    // Looking at direct children is enough: a deeper folder in the list implies a child above it.
    // With Research lying in Product, deleting Product gives true. Until the list arrives the
    // answer is false, and the text speaks of the one folder.
    select: ({ data }) => data.some(({ parent_id }) => parent_id === folder.id),
  });
  const goes = hasInner
    ? `${entityLabels.folder} and all ${entityLabels.folders} in it`
    : entityLabels.folder;
  const name = folder.name || `Untitled ${entityLabels.folder}`;
  const deleteFolder = async () => {
    const canvas_action = withCanvases ? "delete" : "move_to_root";
    try {
      await remove.mutateAsync({ params: { path: { folder_id: folder.id }, query: { canvas_action } } });
      // Awaited before the caches change, so that a page showing this folder is left while its
      // data is still there. A refused deletion skips both steps.
      await onDelete?.();
      // Null in place of a folder marks it as gone; renaming and moving pass the updated folder
      // here.
      syncFolderCaches(queryClient, folder, null);
    } catch (error) {
      showErrorToast(error);
    }
  };

  return (
    <ConfirmDialog
      open={open}
      onOpenChange={onOpenChange}
      className="sm:max-w-md"
      title={`Delete ${name}?`}
      description={
        withCanvases
          ? `The ${entityLabels.folder} and all its contents will be permanently deleted.`
          : `The ${goes} will be permanently deleted. ${capitalize(entityLabels.canvases)} will be moved to the root level.`
      }
      confirmLabel={remove.isPending ? "Deleting..." : "Delete"}
      variant="destructive"
      isConfirmDisabled={remove.isPending}
      analyticsId="delete-folder"
      analyticsCategory={ANALYTICS_CATEGORY}
      onConfirm={deleteFolder}
    >
      <div className="flex items-center justify-between gap-4">
        <label htmlFor="delete-canvases" className="wrap-anywhere min-w-0 font-medium text-sm">
          Delete {entityLabels.canvases} in {name}
          <span className="block font-normal text-secondary-foreground text-xs">
            All {entityLabels.canvases} will be permanently deleted.
            <br />
            This action cannot be undone.
          </span>
        </label>
        <Switch
          id="delete-canvases"
          checked={withCanvases}
          onCheckedChange={setWithCanvases}
          analyticsId="delete-folder-delete-canvases"
          analyticsCategory={ANALYTICS_CATEGORY}
        />
      </div>
    </ConfirmDialog>
  );
}
