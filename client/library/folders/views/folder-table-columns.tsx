/*
 * Defines the columns of the folder table: name, who has access, last edit and a menu. The table
 * gets a flat list, so the tree shows only as an indent taken from each row's depth. Cells that
 * need the session, a dialog or the menu's actions are components of their own, because they call
 * hooks. Sharing is summarized twice for different ends: once as faces and a label to click on,
 * once to decide whether the menu appears.
 */
import type { Folder } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { fixedWidth } from "@/client/kit/table/fixed-width";
import { useFolderDialog } from "@/client/library/folders/dialogs/folder-dialog-host";
import { FolderItemMenuItems } from "@/client/library/folders/menu/folder-item-menu-items";
import { useFolderMenuActions } from "@/client/library/folders/menu/use-folder-menu-actions";
import type { FlattenedFolder } from "@/client/library/folders/model/flatten-folder-tree";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import type { ItemMenuType } from "@/client/library/item-menu/item-menu-item";
import { CanvasDateCell } from "@/client/library/table/canvas-date-cell";
import { summarizeCanvasSharing } from "@/client/library/table/sharing-summary";

/**
 * Indent for each level of depth: a folder at _depth 2 starts 40 pixels in, one at 0 at the edge.
 */
const INDENT_PX = 20;

/**
 * Kept outside any component, so the table gets the same array on each render. The two columns
 * with buttons in them set avoidLinkWrap. The name can neither be hidden nor resized, and the
 * actions can't be hidden.
 */
export const folderTableColumns: readonly DataTableColumn<FlattenedFolder>[] = [
  {
    id: "name",
    header: "Name",
    size: 300,
    enableHiding: false,
    enableResizing: false,
    meta: { loadingShape: "title" },
    cell: ({ row }) => <FolderNameCell folder={row.original} />,
  },
  {
    id: "shared_with",
    header: "Shared with",
    ...fixedWidth(120),
    meta: { avoidLinkWrap: true, className: "overflow-visible py-0", loadingShape: "face" },
    // The cell takes a plain Folder, as it has no use for the depth that flattening adds.
    cell: ({ row }) => <FolderSharedWithCell folder={row.original} />,
  },
  {
    id: "last_edited",
    header: "Last edited",
    ...fixedWidth(160),
    cell: ({ row }) => <CanvasDateCell updatedAt={row.original.updated_at} />,
  },
  {
    id: "actions",
    header: "",
    enableHiding: false,
    ...fixedWidth(32),
    meta: { avoidLinkWrap: true, className: "p-0 text-right", loadingShape: "none" },
    // Empty for those who can't edit; the column keeps its fixed width.
    cell: ({ row }) => <FolderRowActions folder={row.original} />,
  },
];

function FolderNameCell({ folder }: { readonly folder: FlattenedFolder }) {
  // The padding is at the inline start, so the indent follows the direction of the text. A long
  // name is cut off, which needs min-w-0 on the flex container around it.
  const { name, icon, icon_url, _depth } = folder;
  return (
    <span style={{ paddingInlineStart: _depth * INDENT_PX }} className="flex min-w-0 items-center gap-2">
      <FolderIcon icon={icon} iconUrl={icon_url} className="text-icon-stroke" />
      <span className="truncate font-medium">{name || "Untitled folder"}</span>
    </span>
  );
}

/** Who may open a folder. Leads to the dialog that changes it. */
function FolderSharedWithCell({ folder }: { readonly folder: Folder }) {
  const { user } = useSession();
  const showDialog = useFolderDialog();
  const { id, name, permissions } = folder;
  // The summary is made for canvases, so the folder is passed in that shape, with its name as the
  // title.
  const { components, label } = summarizeCanvasSharing(
    { id, title: name, type: "detailed", permissions },
    user,
  );
  // Without a label for the summary the button is still named, as "Share". A click hands over the
  // folder as this row knows it.
  return (
    <Button
      variant="ghost"
      size="fitContent"
      aria-label={label || "Share"}
      analyticsId="shared-with-column-open-share"
      analyticsCategory="folder-table"
      onClick={() => showDialog({ kind: "share", folder })}
      className="-ml-1 h-7 min-w-7 gap-1.5 px-1 font-normal"
    >
      {components}
    </Button>
  );
}

/** What may be changed about a folder, for those who may. */
function FolderRowActions({ folder }: { readonly folder: Folder }) {
  // Follows the folder's current_permission_level if it has one. Otherwise it takes an owner or
  // editor entry of the person's own, or one of the organization. A level that comes from a group
  // alone is therefore known just through that field.
  const { canEdit } = useFolderShareSummary(folder);
  // Comes after the hook, since hooks have to run in the same order on each render.
  if (!canEdit) return null;
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId="folder-actions-trigger"
        analyticsCategory="folder-actions"
        render={
          <Button
            variant="ghost"
            size="iconXs"
            aria-label={`More options for ${folder.name || "Untitled folder"}`}
            className="text-icon-stroke"
          />
        }
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <FolderRowMenuItems folder={folder} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/**
 * `type` is passed on to the items, so that one list of actions can serve different kinds of
 * menus.
 */
interface FolderRowMenuItemsProps {
  readonly folder: Folder;
  readonly type: ItemMenuType;
}

export function FolderRowMenuItems({ folder, type }: FolderRowMenuItemsProps) {
  // The handlers are made for this folder by the hook and passed on unchanged; the items component
  // decides how they are shown.
  const { onRename, onDelete, onManageAccess } = useFolderMenuActions(folder);
  return <FolderItemMenuItems {...{ folder, type, onRename, onDelete, onManageAccess }} />;
}
