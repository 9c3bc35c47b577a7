import type { Folder } from "@/api/types";
import { getFolderAncestors, groupByParent } from "@/client/core/queries/folder-tree";

export interface FlattenedFolder extends Folder {
  /** 0 at the top. */
  readonly _depth: number;
}

interface ShownFolders {
  readonly excludedFolderIds?: ReadonlySet<string>;
  /** Only these, and the folders around them. */
  readonly matchingFolderIds?: ReadonlySet<string> | undefined;
}

/**
 * The folders as an indented list, each above what lies in it. One whose own folder isn't shown stands at the top with
 * all that it holds.
 */
export function flattenFolderTree(
  folders: readonly Folder[],
  { excludedFolderIds, matchingFolderIds }: ShownFolders = {},
): FlattenedFolder[] {
  const open = folders.filter(({ id, type }) => type !== "restricted" && !excludedFolderIds?.has(id));
  const kept = matchingFolderIds ? withAncestors(open, matchingFolderIds) : open;
  const children = groupByParent(kept);
  const visited = new Set<string>();
  const list: FlattenedFolder[] = [];
  const visit = (folder: Folder, depth: number) => {
    if (visited.has(folder.id)) return;
    visited.add(folder.id);
    list.push({ ...folder, _depth: depth });
    for (const child of children.get(folder.id) ?? []) visit(child, depth + 1);
  };
  const keptIds = new Set(kept.map(({ id }) => id));
  for (const folder of children.get(null) ?? []) visit(folder, 0);
  for (const folder of kept) if (!keptIds.has(folder.parent_id ?? "")) visit(folder, 0);
  // Only folders that lie in each other are left.
  for (const folder of kept) visit(folder, 0);
  return list;
}

/** The folder itself and all that lies below it: it can be moved to none of them. */
export function folderSubtreeIds(folders: readonly Folder[], folderId: string): Set<string> {
  const children = groupByParent(folders);
  const ids = new Set([folderId]);
  // A set goes on to what is added while it is read.
  for (const id of ids) for (const child of children.get(id) ?? []) ids.add(child.id);
  return ids;
}

function withAncestors(folders: readonly Folder[], matching: ReadonlySet<string>): Folder[] {
  const kept = new Set(matching);
  for (const id of matching) for (const folder of getFolderAncestors(folders, id)) kept.add(folder.id);
  return folders.filter(({ id }) => kept.has(id));
}
