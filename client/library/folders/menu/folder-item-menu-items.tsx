/*
 * Renders the entries of a folder's menu as one fragment that fits either a dropdown or a context
 * menu, with `type` handed down to each entry. The folder's share summary decides what is offered:
 * canEdit lets in the entries that change the folder or fill it, isOwner the deletion. Renaming,
 * moving, sharing, deleting and adding a sub-folder only call back to the caller, while a new
 * canvas is created right here. The local entries all end in Entry, which adds the icon and the
 * analytics fields.
 */
import type { Folder } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import type { MenuItemVariant } from "@/client/kit/menus/menu-styles";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";
import {
  ItemMenuItem,
  ItemMenuSeparator,
  type ItemMenuType,
} from "@/client/library/item-menu/item-menu-item";
import { OpenInNewTabMenuItem } from "@/client/library/item-menu/open-in-new-tab-menu-item";
import { OpenInNewWindowMenuItem } from "@/client/library/item-menu/open-in-new-window-menu-item";
import { StaffMenuSection } from "@/client/library/item-menu/staff-menu-section";
import { PinMenuItem } from "@/client/library/pins/pin-menu-item";

interface FolderItemMenuItemsProps {
  readonly folder: Folder;
  readonly type: ItemMenuType;
  readonly onRename: () => void;
  readonly onDelete: () => void;
  readonly onManageAccess: () => void;
  /** Where folders can be moved. */
  readonly onMove?: (() => void) | undefined;
  /** Where the folders inside are shown, too. */
  readonly onCreateSubfolder?: (() => void) | undefined;
  /**
   * Chooses between two places for the same pin element: at the very top, or after the creation
   * entries when false. The two conditions exclude each other, so the pin is rendered once.
   */
  readonly pinActionFirst?: boolean;
}

/** What can be done with a folder wherever it is listed. */
export function FolderItemMenuItems({
  folder,
  type,
  onRename,
  onDelete,
  onManageAccess,
  onMove,
  onCreateSubfolder,
  pinActionFirst = false,
}: FolderItemMenuItemsProps) {
  const { canEdit, isOwner } = useFolderShareSummary(folder);
  // The id is encoded so that it stays a single path segment: "a/b" becomes "a%2Fb".
  const path = `/folders/${encodeURIComponent(folder.id)}`;
  const pin = (
    <PinMenuItem
      type={type}
      analyticsCategory={analyticsCategory(type)}
      itemType="folder"
      itemId={folder.id}
    />
  );
  // Separators stand inside the same condition as the entries they set apart, so that somebody
  // without the right gets no stray line. The sub-folder entry hangs on its callback alone and not
  // on canEdit, so a caller has to leave the callback out for those who can't edit, as
  // useFolderMenuActions does.
  return (
    <>
      {pinActionFirst && pin}
      <OpenInNewTabMenuItem path={path} title={folder.name} type={type} />
      <OpenInNewWindowMenuItem path={path} title={folder.name} type={type} hasSeparator />
      {onCreateSubfolder && <NewSubfolderMenuItem type={type} onSelect={onCreateSubfolder} />}
      {canEdit && (
        <>
          <NewCanvasInFolderMenuItem folder={folder} type={type} />
          <ItemMenuSeparator type={type} />
        </>
      )}
      {!pinActionFirst && pin}
      {canEdit && (
        <>
          <RenameFolderMenuItem type={type} onSelect={onRename} />
          {onMove && <MoveFolderMenuItem type={type} onSelect={onMove} />}
          <ShareFolderMenuItem type={type} onSelect={onManageAccess} />
        </>
      )}
      {isOwner && (
        <>
          <ItemMenuSeparator type={type} />
          <DeleteFolderMenuItem type={type} onSelect={onDelete} />
        </>
      )}
      <StaffMenuSection
        recordId={folder.id}
        type={type}
        analyticsId="folder-dashboard-link"
        analyticsCategory={analyticsCategory(type)}
      />
    </>
  );
}

interface FolderMenuItemProps {
  readonly type: ItemMenuType;
  readonly onSelect: () => void;
}

function NewSubfolderMenuItem(props: FolderMenuItemProps) {
  return <Entry {...props} id="new-subfolder" icon="IconFolderAddRight" text="New folder" />;
}

/**
 * A component of its own because it needs a hook: it is mounted only for those who can edit,
 * whereas a hook in the menu itself would have to run for everybody.
 */
function NewCanvasInFolderMenuItem({ folder, type }: Pick<FolderItemMenuItemsProps, "folder" | "type">) {
  const createCanvas = useCreateCanvasAndNavigate();
  return (
    <Entry
      type={type}
      id="new-canvas-folder"
      icon="IconPlusLarge"
      text="New canvas"
      // A failure is shown there.
      onSelect={() => void createCanvas({ folderId: folder.id }).catch(() => {})}
    />
  );
}

function RenameFolderMenuItem(props: FolderMenuItemProps) {
  return <Entry {...props} id="rename-folder" icon="IconPencil" text="Rename folder..." />;
}

export function MoveFolderMenuItem(props: FolderMenuItemProps) {
  return <Entry {...props} id="move-folder" icon="IconArrowCornerDownRight" text="Move folder..." />;
}

function ShareFolderMenuItem(props: FolderMenuItemProps) {
  return <Entry {...props} id="manage-access-folder" icon="IconPeopleAdd" text="Share..." />;
}

export function DeleteFolderMenuItem(props: FolderMenuItemProps) {
  return <Entry {...props} id="delete-folder" icon="IconTrashCan" text="Delete folder" variant="danger" />;
}

/**
 * What an entry shows on top of the shared props. The variant is left out by all but the deletion.
 */
interface EntryProps extends FolderMenuItemProps {
  readonly id: string;
  readonly icon: IconName;
  readonly text: string;
  readonly variant?: MenuItemVariant;
}

/**
 * The rest props carry just the variant. They are spread first, so the props named after them win.
 */
function Entry({ type, id, icon, text, onSelect, ...props }: EntryProps) {
  return (
    <ItemMenuItem
      {...props}
      type={type}
      analyticsId={id}
      analyticsCategory={analyticsCategory(type)}
      onClick={onSelect}
    >
      <Icon name={icon} />
      {text}
    </ItemMenuItem>
  );
}

/**
 * Whatever isn't a dropdown is counted as a context menu, so a further menu type would need its
 * own case here.
 */
function analyticsCategory(type: ItemMenuType): string {
  return type === "dropdown" ? "folder-item-dropdown" : "folder-item-context-menu";
}
