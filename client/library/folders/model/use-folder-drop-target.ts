/*
 * Moves a folder when it is dropped on another one or on the top level. Both exported hooks
 * describe their destination and share useMoveTarget, which hands the drop to useDragTarget. A
 * drop first passes the checks that need no request for the move, then a confirmation if access is
 * inherited, and only then is the folder patched. The caches and the toast follow the service's
 * answer, so a failed move leaves both the list and the folder as they were.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Folder } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { getFolderAncestors } from "@/client/core/queries/folder-tree";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastInfo } from "@/client/kit/feedback/toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { type DragTarget, useDragTarget } from "@/client/library/drags/use-drag-target";
import { type FolderDragPayload, folderDrag } from "./folder-drag";
import { syncFolderCaches } from "./sync-folder-list";
import { takesItems } from "./takes-items";

export const MOVE_CHANGES_ACCESS =
  "Moving changes where access is inherited from. People who can access the current location may lose access, and people who can access the new location may gain access.";

interface Destination {
  /** Null at the top level. */
  readonly id: string | null;
  /**
   * Stands within sentences, as in `Moved "Research" to top level`.
   */
  readonly name: string;
  readonly isClosed?: boolean;
}

/** Takes folders that are dropped on another one. */
export function useFolderDropTarget(folder: Folder): DragTarget {
  const { id, name } = folder;
  return useMoveTarget({ id, name, isClosed: !takesItems(folder) });
}

/** Takes folders out of those that they lie in. */
export function useTopLevelFolderDropTarget(): DragTarget {
  return useMoveTarget({ id: null, name: "top level" });
}

function useMoveTarget(destination: Destination): DragTarget {
  const queryClient = useQueryClient();
  const { showConfirmAlert } = useAlert();

  const move = async ({ folderId, folderName, currentParentId }: FolderDragPayload) => {
    // Nothing to do for a folder dropped on itself or where it already lies. Two nulls are equal
    // too, which covers a top-level folder dropped on the top level.
    if (folderId === destination.id || currentParentId === destination.id) return;
    const { data } = await queryClient.ensureQueryData(allFoldersQueryOptions);
    // A folder can't go into what lies below it, as that would close a circle: with "research" in
    // "product", dropping "product" on "research" ends here. The top level has nothing above it
    // and skips this.
    if (destination.id && getFolderAncestors(data, destination.id).some(({ id }) => id === folderId)) return;
    const folder = data.find(({ id, type }) => id === folderId && type !== "restricted") ?? null;
    // Only inherited access changes with the place. A folder that isn't found in the list, or is
    // restricted there, moves without a question.
    if (folder?.inherit_parent_permissions) {
      const isConfirmed = await showConfirmAlert(`Move "${folderName}" to ${destination.name}?`, {
        confirmLabel: "Move",
        description: MOVE_CHANGES_ACCESS,
      });
      if (!isConfirmed) return;
    }
    // Not by a mutation's hook: that would cost each of two hundred rows as much as its link.
    const { data: answer, error } = await apiClient.PATCH("/folders/{folder_id}", {
      params: { path: { folder_id: folderId } },
      body: { parent_id: destination.id },
    });
    // Thrown so that the catch around move shows it, and before any cache is touched.
    if (error) throw error;
    syncFolderCaches(queryClient, folder, answer.data);
    // Plain text: people name folders as they like.
    toastInfo(`Moved "${folderName}" to ${destination.name}`);
  };
  const { isClosed = false } = destination;
  return useDragTarget(folderDrag, (payload) => void move(payload).catch((error) => showErrorToast(error)), {
    isClosed,
  });
}
