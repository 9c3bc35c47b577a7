import type { Canvas } from "@/api/types";
import { ActionItemsProgressChip } from "@/client/action-items/progress/action-items-progress-chip";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { fixedWidth } from "@/client/kit/table/fixed-width";
import { SortHeader } from "@/client/kit/table/sort-header";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import { CanvasDateCell } from "./canvas-date-cell";
import { CanvasTitleCell } from "./canvas-title-cell";
import { CreatorCell } from "./creator-cell";
import { SharedWithCell } from "./shared-with-cell";

/** What a table of canvases may tell its cells. */
export interface CanvasTableMeta {
  /** True on a folder's own page. */
  readonly hideFolderBreadcrumbs?: boolean;
}

/** Cells that need nothing cut off: each edge at which the browser has to cut is dear in a thousand rows. */
const UNCUT = "overflow-visible [&>a]:overflow-visible [&_svg]:overflow-visible";

const ACTION_ITEMS_PX = 120;
/**
 * Lets a title take the room of the next column, where most canvases have nothing. As wide as that. On phones the row's
 * menu stands there.
 */
const OVER_ACTION_ITEMS = "sm:-mr-30";

/** The columns of every list of canvases. */
export const canvasTableColumns: DataTableColumn<Canvas>[] = [
  {
    id: "title",
    accessorKey: "title",
    header: () => <SortHeader sortKey="title" title="Title" analyticsPrefix="memos" />,
    cell: ({ row, table }) => {
      const { hideFolderBreadcrumbs = false } = (table.options.meta ?? {}) as CanvasTableMeta;
      const hasRoomBeside =
        !row.original.action_items?.length && table.getColumn("action_items")?.getIsVisible();
      return (
        <CanvasTitleCell
          canvas={row.original}
          showsFolder={!hideFolderBreadcrumbs}
          className={hasRoomBeside ? OVER_ACTION_ITEMS : undefined}
        />
      );
    },
    size: 300,
    enableHiding: false,
    enableResizing: false,
    meta: { avoidLinkWrap: true, loadingShape: "title", className: `${UNCUT} py-0` },
  },
  {
    id: "action_items",
    accessorKey: "action_items",
    header: "",
    cell: ({ row }) =>
      row.original.action_items?.length ? (
        <ActionItemsProgressChip canvas={row.original} />
      ) : (
        // The cell leads to the canvas, too, and a link needs words. Those for screen readers alone would be cut out by
        // the browser, which takes long in a thousand rows.
        <span className="text-[0px]">No action items</span>
      ),
    ...fixedWidth(ACTION_ITEMS_PX),
    meta: { className: UNCUT },
  },
  {
    id: "created_by",
    accessorKey: "creator",
    header: "Created by",
    cell: ({ row }) => <CreatorCell creator={row.original.creator} />,
    ...fixedWidth(120),
    meta: { loadingShape: "face", className: UNCUT },
  },
  {
    id: "shared_with",
    accessorKey: "permissions",
    header: "Shared with",
    cell: ({ row }) => <SharedWithCell canvas={row.original} />,
    ...fixedWidth(120),
    meta: { avoidLinkWrap: true, loadingShape: "face", className: `${UNCUT} py-0` },
  },
  {
    id: "last_edited",
    accessorKey: "updated_at",
    header: () => <SortHeader sortKey="updated_at" title="Last edited" analyticsPrefix="memos" />,
    cell: ({ row }) => <CanvasDateCell updatedAt={row.original.updated_at} />,
    ...fixedWidth(160),
    meta: { loadingShape: "text", className: UNCUT },
  },
  {
    id: "actions",
    header: "",
    cell: ({ row }) => <CanvasActionsCell canvas={row.original} />,
    enableHiding: false,
    ...fixedWidth(32),
    meta: { avoidLinkWrap: true, className: `${UNCUT} row-menu-cell p-0 text-right` },
  },
];

function CanvasActionsCell({ canvas }: { readonly canvas: Canvas }) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        size="iconXs"
        aria-label={`More options for ${canvas.title || "Untitled canvas"}`}
        analyticsId="delete-memo"
        analyticsCategory="memo-item-dropdown"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <CanvasItemMenuItems canvas={canvas} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
