import { hashKey, type QueryClient } from "@tanstack/react-query";
import type { Folder, PinnedItem } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { allFoldersQueryOptions, folderQueryOptions } from "@/client/core/queries/folders";
import { syncFoldersOfCanvases } from "@/client/library/cache/canvas-lists";
import { pinnedItemsQueryOptions } from "@/client/library/pins/pinned-items";

interface InsertOptions {
  readonly insertPosition?: "start" | "end";
}

/**
 * Brings a change that the service has confirmed into the list of all folders, if that is cached.
 * @param before Null for a new folder, and for one that the list doesn't hold yet.
 * @param after Null for one that was deleted.
 */
export function syncFolderList(
  queryClient: QueryClient,
  before: Folder | null,
  after: Folder | null,
  { insertPosition = "start" }: InsertOptions = {},
): void {
  const id = before?.id ?? after?.id;
  if (!id) return;
  if (!after) queryClient.removeQueries({ queryKey: folderQueryOptions(id).queryKey });
  queryClient.setQueryData(allFoldersQueryOptions.queryKey, (answer) => {
    if (!answer) return undefined;
    const { data } = answer;
    if (!after) return { ...answer, data: data.filter((folder) => folder.id !== id) };
    if (before) return { ...answer, data: data.map((folder) => (folder.id === id ? after : folder)) };
    return { ...answer, data: insertPosition === "start" ? [after, ...data] : [...data, after] };
  });
}

/** The same, and everything else in the window that shows the folder, what lies in it or who may open that. */
export function syncFolderCaches(
  queryClient: QueryClient,
  before: Folder | null,
  after: Folder | null,
  options?: InsertOptions,
): void {
  syncFolderList(queryClient, before, after, options);
  if (after) {
    const { queryKey } = folderQueryOptions(after.id);
    // Who has just left the folder's list may not look into it any more.
    if (after.type === "restricted") queryClient.removeQueries({ queryKey });
    else queryClient.setQueryData(queryKey, (answer) => answer && { data: after });
  }
  // Sub-folders move with a deletion and take over another access list. Otherwise the list of all folders stays as it
  // is: it is one page, and a folder that was just put there may lie beyond it.
  const isAllFoldersOld =
    !after || (isPlaceOrAccessOther(before, after) && hasSubFolders(queryClient, after));
  const allFoldersHash = hashKey(allFoldersQueryOptions.queryKey);
  void queryClient.invalidateQueries({
    queryKey: apiQueryKey("get", "/folders"),
    predicate: ({ queryHash }) => isAllFoldersOld || queryHash !== allFoldersHash,
  });
  void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/users/me/pinned-items") });
  if (isAllFoldersOld) {
    void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/folders/{folder_id}") });
  }
  // Canvases name their folder and take over its access list.
  if (before) void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
}

/**
 * Brings in what others have changed of folders, read anew. The folders within them that take over another access list
 * are among them.
 */
export function syncChangedFolders(queryClient: QueryClient, folders: readonly Folder[]): void {
  const known = queryClient.getQueryData(allFoldersQueryOptions.queryKey)?.data ?? [];
  const changed = new Map(folders.map((folder) => [folder.id, folder]));
  const moved = new Set<string>();
  for (const after of folders) {
    const before = known.find(({ id }) => id === after.id) ?? null;
    if (isPlaceOrAccessOther(before, after)) moved.add(after.id);
    syncFolderList(queryClient, before, after);
    queryClient.setQueryData(folderQueryOptions(after.id).queryKey, (answer) => answer && { data: after });
  }
  const allFoldersHash = hashKey(allFoldersQueryOptions.queryKey);
  void queryClient.invalidateQueries({
    queryKey: apiQueryKey("get", "/folders"),
    predicate: ({ queryHash }) => queryHash !== allFoldersHash,
  });
  syncFoldersOfCanvases(queryClient, changed, moved);
  const pinned = queryClient.getQueryData(pinnedItemsQueryOptions.queryKey)?.data ?? [];
  if (pinned.some((pin) => folderIdsOf(pin).some((id) => changed.has(id)))) {
    void queryClient.invalidateQueries({ queryKey: pinnedItemsQueryOptions.queryKey });
  }
}

function folderIdsOf({ item_id, item }: PinnedItem): string[] {
  const folderId = typeof item === "object" && "folder_id" in item ? item.folder_id : null;
  return folderId ? [item_id, folderId] : [item_id];
}

function isPlaceOrAccessOther(before: Folder | null, after: Folder): boolean {
  return (
    before?.parent_id !== after.parent_id ||
    JSON.stringify(before?.permissions) !== JSON.stringify(after.permissions)
  );
}

function hasSubFolders(queryClient: QueryClient, { id }: Folder): boolean {
  const folders = queryClient.getQueryData(allFoldersQueryOptions.queryKey)?.data ?? [];
  return folders.some(({ parent_id }) => parent_id === id);
}
