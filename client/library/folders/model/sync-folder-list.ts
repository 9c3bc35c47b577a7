import { hashKey, type QueryClient } from "@tanstack/react-query";
import type { Folder, PinnedItem } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { getFolderDepth } from "@/client/core/queries/folder-tree";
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
  queryClient.setQueryData(allFoldersQueryOptions.queryKey, (answer) => {
    if (!answer) return undefined;
    const hasMore = answer.page_info.has_next_page;
    return {
      ...answer,
      data: folders.reduce((list, folder) => withChanged(list, folder, hasMore), answer.data),
    };
  });
  const changed = new Map(folders.map((folder) => [folder.id, folder]));
  const moved = new Set<string>();
  for (const after of folders) {
    const before = known.find(({ id }) => id === after.id) ?? null;
    if (isPlaceOrAccessOther(before, after)) moved.add(after.id);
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

/**
 * Puts a folder where the service lists it: the newest first beside each other. What lies behind all others, deeper or
 * older, isn't in a list that has more than the one page.
 */
function withChanged(list: readonly Folder[], folder: Folder, hasMore: boolean): Folder[] {
  if (list.some(({ id, parent_id }) => id === folder.id && parent_id === folder.parent_id)) {
    return list.map((each) => (each.id === folder.id ? folder : each));
  }
  const others = list.filter(({ id }) => id !== folder.id);
  const last = others.at(-1);
  if (hasMore && last) {
    const levelsBelow = getFolderDepth([...others, folder], folder.id) - getFolderDepth(others, last.id);
    if (levelsBelow > 0 || (levelsBelow === 0 && isOlder(folder, last))) return others;
  }
  const next = others.findIndex((other) => other.parent_id === folder.parent_id && isOlder(other, folder));
  return others.toSpliced(next < 0 ? others.length : next, 0, folder);
}

/** Closed folders have no date. */
function isOlder({ created_at: one }: Folder, { created_at: other }: Folder): boolean {
  return one !== undefined && other !== undefined && one < other;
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
