import { useMutation, useQueryClient } from "@tanstack/react-query";
import type { CanvasPermission } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";
import { grantsToRequestBody } from "@/client/things/sharing/model/grant-requests";

interface AccessChange {
  /** Makes the new list of the one that the service has by then. */
  readonly applyTo: (list: readonly CanvasPermission[]) => readonly CanvasPermission[];
  /** Given only when it changes. */
  readonly inherits?: boolean | undefined;
}

/**
 * Saves who has access to a folder. The whole list is sent: it is read once more just before, so that nobody gets back
 * what others have taken from them meanwhile.
 */
export function useSaveFolderPermissions(folderId: string) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async ({ applyTo, inherits }: AccessChange): Promise<void> => {
      const { data: current } = await queryClient.fetchQuery({
        ...folderQueryOptions(folderId),
        staleTime: 0,
      });
      const { data, error } = await apiClient.PUT("/folders/{folder_id}/permissions", {
        params: { path: { folder_id: folderId } },
        body: {
          permissions: grantsToRequestBody(applyTo(current.permissions ?? [])),
          ...(inherits !== undefined && { inherit_parent_permissions: inherits }),
        },
      });
      if (error) throw error;
      syncFolderCaches(queryClient, current, data.data);
    },
    onError: (error) => showErrorToast(error),
  });
}
