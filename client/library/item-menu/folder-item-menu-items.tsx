/*
 * Lists the entries of a folder's menu according to the user's level in that folder. The level is
 * derived from the folder's permissions and the session user, and the rename and delete actions
 * come from `useFolderActions`, which also receives the `onDeleted` callback.
 */
import type { Folder } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";
import { folderLevel } from "./folder-level";
import { ItemMenuItem, ItemMenuSeparator, type ItemMenuType } from "./item-menu-item";
import { useFolderActions } from "./use-folder-actions";

interface FolderItemMenuItemsProps {
  readonly folder: Folder;
  readonly type: ItemMenuType;
  /** Runs before the folder leaves the lists. */
  readonly onDeleted?: () => unknown;
}

/** What can be done with a folder wherever it is listed. */
export function FolderItemMenuItems({ folder, type, onDeleted }: FolderItemMenuItemsProps) {
  const { user } = useSession();
  const { askForName, askToDelete } = useFolderActions(folder, onDeleted);
  // Takes the highest level among the entries that reach the user: editor through the organization
  // and owner in person gives "owner". Without a user, or with no matching entry, the result is
  // "viewer".
  const level = folderLevel(folder, user);
  const analyticsCategory = type === "dropdown" ? "folder-item-dropdown" : "folder-item-context-menu";
  // The levels build on each other: a viewer gets the pin entry, an editor also renaming, an owner
  // also deletion. The separator belongs to the owner's part, so the other menus do not end in a
  // stray line.
  return (
    <>
      <PinMenuItem type={type} analyticsCategory={analyticsCategory} itemType="folder" itemId={folder.id} />
      {level !== "viewer" && (
        <ItemMenuItem
          type={type}
          analyticsId="rename-folder"
          analyticsCategory={analyticsCategory}
          onClick={askForName}
        >
          <Icon name="IconPencil" />
          Rename folder...
        </ItemMenuItem>
      )}
      {level === "owner" && (
        <>
          <ItemMenuSeparator type={type} />
          <ItemMenuItem
            type={type}
            variant="danger"
            analyticsId="delete-folder"
            analyticsCategory={analyticsCategory}
            onClick={askToDelete}
          >
            <Icon name="IconTrashCan" />
            Delete folder
          </ItemMenuItem>
        </>
      )}
    </>
  );
}
