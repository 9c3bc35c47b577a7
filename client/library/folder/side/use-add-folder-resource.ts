import { useMutation, useQueryClient } from "@tanstack/react-query";
import type { FolderResourceCreate } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Adds a link or a stored file to a folder. The service finds out what a link leads to. */
export function useAddFolderResource(folderId: string) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async (resource: FolderResourceCreate) => {
      const { error } = await apiClient.POST("/folders/{folder_id}/resources", {
        params: { path: { folder_id: folderId } },
        body: [resource],
      });
      if (error) throw error;
    },
    onError: (error) => showErrorToast(error),
    onSettled: () =>
      queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/folders/{folder_id}/resources") }),
  });
}
