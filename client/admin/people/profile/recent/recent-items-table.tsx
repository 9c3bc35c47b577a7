/*
 * Draws a compact table of canvases for one of two kinds, plain canvases or automations, where the
 * kind picks the link target, the first heading and the analytics names. The columns are built
 * once for each kind when the module loads, and a render only looks them up. A row and the title
 * inside it lead to the same place, because both take their address from `linkTo` and their tab
 * title from `titleOf`. One set of menu entries serves both the row's context menu and the button
 * in the last column.
 */
import type { Canvas } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DataTable } from "@/client/kit/table/data-table";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { fixedWidth } from "@/client/kit/table/fixed-width";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import { CanvasDateCell } from "@/client/library/table/canvas-date-cell";
import { SharedWithCell } from "@/client/library/table/shared-with-cell";

/**
 * Both `linkTo` functions take the id of a canvas, since automations arrive as canvases too; only
 * the route and the name of its parameter differ. The id "Digest" leads to /m/Digest as a canvas
 * and to /agents/Digest as an automation. `as const` keeps the route a literal type, which the
 * typed link props need.
 */
const KINDS = {
  canvas: {
    titleHeader: "Title",
    linkTo: (canvasId: string) => ({ to: "/m/$canvasId", params: { canvasId } }) as const,
    menuAnalyticsId: "recent-canvas-actions",
    menuAnalyticsCategory: "user-profile-recent-canvases",
  },
  automation: {
    titleHeader: "Name",
    linkTo: (agentId: string) => ({ to: "/agents/$agentId", params: { agentId } }) as const,
    menuAnalyticsId: "recent-agent-actions",
    menuAnalyticsCategory: "user-profile-recent-agents",
  },
};

type Kind = keyof typeof KINDS;

/**
 * `columnsOf` is hoisted, but it reads `KINDS` as soon as it is called, so this line has to stay
 * below that constant. Building the columns here also gives the table the same array on each
 * render.
 */
const COLUMNS = { canvas: columnsOf("canvas"), automation: columnsOf("automation") };

interface RecentItemsTableProps {
  readonly kind: Kind;
  readonly items: readonly Canvas[];
}

/** Each row leads to its item and has its menu. */
export function RecentItemsTable({ kind, items }: RecentItemsTableProps) {
  return (
    <DataTable
      columns={COLUMNS[kind]}
      data={items}
      getRowId={({ id }) => id}
      getRowLinkProps={({ original }) => ({
        ...KINDS[kind].linkTo(original.id),
        "data-tab-title": titleOf(original),
        // The title is a link of its own, and one stop a row is enough.
        tabIndex: -1,
      })}
      buildContextMenuContent={(canvas) => <CanvasItemMenuItems canvas={canvas} type="contextMenu" />}
      enableColumnResizing
      tableHeaderClassName="static bg-transparent"
    />
  );
}

/**
 * `||` rather than `??`, so that an empty title gets the fallback as well as a missing one.
 */
function titleOf({ title }: Canvas): string {
  return title || "Untitled canvas";
}

/**
 * The heading is read from `KINDS` at once, while the cells keep `kind` in their closures and use
 * it when a row is drawn.
 */
function columnsOf(kind: Kind): DataTableColumn<Canvas>[] {
  return [
    {
      id: "title",
      accessorKey: "title",
      header: KINDS[kind].titleHeader,
      cell: ({ row }) => <TitleCell canvas={row.original} kind={kind} />,
      size: 240,
      enableHiding: false,
      enableResizing: false,
      meta: { avoidLinkWrap: true, className: "py-0 pl-4" },
    },
    {
      id: "shared_with",
      accessorKey: "permissions",
      header: "Shared with",
      cell: ({ row }) => <SharedWithCell canvas={row.original} />,
      ...fixedWidth(120),
      meta: { avoidLinkWrap: true, className: "py-0" },
    },
    {
      id: "last_edited",
      accessorKey: "updated_at",
      header: "Last edited",
      cell: ({ row }) => <CanvasDateCell updatedAt={row.original.updated_at} />,
      ...fixedWidth(160),
    },
    {
      id: "actions",
      header: "",
      cell: ({ row }) => <ActionsCell canvas={row.original} kind={kind} />,
      ...fixedWidth(40),
      enableHiding: false,
      meta: { avoidLinkWrap: true, className: "p-0 pr-3 text-right" },
    },
  ];
}

interface CellProps {
  readonly canvas: Canvas;
  readonly kind: Kind;
}

/**
 * The badge needs `enabled` to be exactly false: an automation without a blueprint, or with the
 * field unset, gets none.
 */
function TitleCell({ canvas, kind }: CellProps) {
  return (
    <AppLink
      unstyled
      {...KINDS[kind].linkTo(canvas.id)}
      data-tab-title={titleOf(canvas)}
      analyticsId="open-recent-item"
      analyticsCategory={KINDS[kind].menuAnalyticsCategory}
      className="flex h-9 min-w-0 items-center gap-1.5 font-medium focus-visible:-outline-offset-2"
    >
      <span className="flex shrink-0 text-icon-stroke">{getCanvasIcon(canvas, "sm").icon}</span>
      <span className="truncate">{titleOf(canvas)}</span>
      {kind === "automation" && canvas.prompt_blueprint?.enabled === false && (
        <Badge variant="secondary" size="sm">
          Draft
        </Badge>
      )}
    </AppLink>
  );
}

/**
 * The title is part of the button's label so that screen readers can tell the rows apart, as in
 * "More options for Plan".
 */
function ActionsCell({ canvas, kind }: CellProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        size="iconXs"
        aria-label={`More options for ${titleOf(canvas)}`}
        analyticsId={KINDS[kind].menuAnalyticsId}
        analyticsCategory={KINDS[kind].menuAnalyticsCategory}
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      {/* It stays while it is closed: some of its entries open dialogs of their own. */}
      <DropdownMenuContent align="end" keepMounted>
        <CanvasItemMenuItems canvas={canvas} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
