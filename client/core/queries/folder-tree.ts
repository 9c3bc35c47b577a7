import type { Folder } from "@/api/types";

export interface FolderTreeNode extends Folder {
  readonly children: readonly FolderTreeNode[];
}

/** The folders that the user may open, in the service's order. What lies in one that they may not isn't shown. */
export function buildFolderTree(folders: readonly Folder[]): FolderTreeNode[] {
  const byParent = groupByParent(openFolders(folders));
  const childrenOf = (parentId: string | null): FolderTreeNode[] =>
    (byParent.get(parentId) ?? []).map((folder) => ({ ...folder, children: childrenOf(folder.id) }));
  return childrenOf(null);
}

/** What lies in each folder, and under null what lies in none. */
export function groupByParent(folders: readonly Folder[]): Map<string | null, Folder[]> {
  const byParent = new Map<string | null, Folder[]>();
  for (const folder of folders) {
    const siblings = byParent.get(folder.parent_id ?? null);
    if (siblings) siblings.push(folder);
    else byParent.set(folder.parent_id ?? null, [folder]);
  }
  return byParent;
}

/** The folders around a folder, the outermost first. */
export function getFolderAncestors(folders: readonly Folder[], folderId: string): Folder[] {
  const byId = new Map(openFolders(folders).map((folder) => [folder.id, folder]));
  const ancestors: Folder[] = [];
  const seen = new Set([folderId]);
  let parentId = byId.get(folderId)?.parent_id;
  while (parentId && !seen.has(parentId)) {
    const parent = byId.get(parentId);
    if (!parent) break;
    ancestors.unshift(parent);
    seen.add(parentId);
    parentId = parent.parent_id;
  }
  return ancestors;
}

/** 1 at the top level. */
export function getFolderDepth(folders: readonly Folder[], folderId: string): number {
  return 1 + getFolderAncestors(folders, folderId).length;
}

function openFolders(folders: readonly Folder[]): Folder[] {
  return folders.filter((folder) => folder.type !== "restricted");
}
