/*
 * Builds the query options for the folder list, whole or searched, and for a single folder.
 */
import { apiQueryOptions } from "@/client/core/api/queries";

const FOLDER_LIST_SIZE = 200;

export function foldersQueryOptions({ query }: { readonly query?: string } = {}) {
  // An empty search text becomes undefined, giving the same parameters as no search.
  return apiQueryOptions("get", "/folders", {
    params: { query: { size: FOLDER_LIST_SIZE, view: "all", query: query || undefined } },
  });
}

export const allFoldersQueryOptions = foldersQueryOptions();

export function folderQueryOptions(folderId: string) {
  return apiQueryOptions("get", "/folders/{folder_id}", { params: { path: { folder_id: folderId } } });
}
