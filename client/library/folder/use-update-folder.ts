import { useQueryClient } from "@tanstack/react-query";
import type { Folder, FolderUpdate } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { outlivesPage } from "@/client/core/api/outlives-page";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";

type UpdateFolder = (change: FolderUpdate, signal?: AbortSignal) => Promise<void>;

/** Saves changes of a folder and shows them wherever the folder is. Failures are the caller's to tell. */
export function useUpdateFolder(folder: Folder): UpdateFolder {
  const queryClient = useQueryClient();
  return async (body, signal) => {
    const { data, error } = await apiClient.PATCH("/folders/{folder_id}", {
      params: { path: { folder_id: folder.id } },
      body,
      signal,
      // The last words of a description are sent by whoever closes the page.
      keepalive: outlivesPage(body),
    });
    if (error) throw error;
    syncFolderCaches(queryClient, folder, data.data);
  };
}
