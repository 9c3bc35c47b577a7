import type { Folder } from "@/api/types";
import { FolderItemMenuItems } from "@/client/library/folders/menu/folder-item-menu-items";
import { useFolderMenuActions } from "@/client/library/folders/menu/use-folder-menu-actions";
import type { ItemMenuType } from "@/client/library/item-menu/item-menu-item";

interface FolderTreeMenuItemsProps {
  readonly folder: Folder;
  readonly type: ItemMenuType;
}

/** All that can be done with a folder where the tree around it is in view. */
export function FolderTreeMenuItems({ folder, type }: FolderTreeMenuItemsProps) {
  const actions = useFolderMenuActions(folder);
  return <FolderItemMenuItems {...actions} folder={folder} type={type} />;
}
