/*
 * Draws the sidebar's nested folder rows inside a single context menu trigger. A right click or
 * the start of a touch is caught in the capture phase, the folder under it is looked up in the
 * tree by the id on its row, and the menu content is then drawn for that folder. The collapsed
 * states are read once here and handed down, so that all rows share one record.
 */
import { type SyntheticEvent, useState } from "react";
import type { Folder } from "@/api/types";
import type { FolderTreeNode } from "@/client/core/queries/folder-tree";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { FolderTreeMenuItems } from "./folder-tree-menu-items";
import { FolderTreeRow } from "./folder-tree-row";
import { useFolderCollapsedStates } from "./use-folder-collapsed-states";

interface FolderTreeProps {
  readonly folders: readonly FolderTreeNode[];
}

/** Folders and what lies in them, as rows of a sidebar. One context menu serves them all. */
export function FolderTree({ folders }: FolderTreeProps) {
  const states = useFolderCollapsedStates();
  const [menuFolder, setMenuFolder] = useState<Folder>();
  const chooseFolder = (event: SyntheticEvent) => {
    // Where nothing with that attribute encloses the target, the folder is cleared and no menu
    // content is drawn.
    const row = event.target instanceof Element && event.target.closest<HTMLElement>("[data-folder-id]");
    setMenuFolder(row ? findFolder(folders, row.dataset.folderId) : undefined);
  };
  return (
    <ContextMenu>
      <ContextMenuTrigger
        render={<li />}
        onContextMenuCapture={chooseFolder}
        onTouchStartCapture={chooseFolder}
      >
        <ul className="flex min-w-0 flex-col gap-px">
          {folders.map((folder) => (
            <FolderTreeRow key={folder.id} folder={folder} states={states} />
          ))}
        </ul>
      </ContextMenuTrigger>
      {menuFolder && (
        <ContextMenuContent>
          <FolderTreeMenuItems folder={menuFolder} type="contextMenu" />
        </ContextMenuContent>
      )}
    </ContextMenu>
  );
}

function findFolder(folders: readonly FolderTreeNode[], id: string | undefined): FolderTreeNode | undefined {
  for (const folder of folders) {
    // Depth first: a folder is compared before its children are searched.
    const found = folder.id === id ? folder : findFolder(folder.children, id);
    if (found) return found;
  }
  return undefined;
}
