/*
 * Defines the columns of the table of automations: how each cell is drawn from its Canvas, how
 * wide it is and how it behaves in a row. Cells with links or controls of their own set
 * avoidLinkWrap, some of them only for rows where they have such content. The small cells at the
 * end serve single columns or, like RunDateCell, two of them.
 */
import type { Canvas } from "@/api/types";
import { AgentTriggerCell, hasFurtherTriggers } from "@/client/automations/shared/agent-trigger-cell";
import { AppLink } from "@/client/kit/basics/app-link";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { SortHeader } from "@/client/kit/table/sort-header";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import { CreatorCell } from "@/client/library/table/creator-cell";
import { SharedWithCell } from "@/client/library/table/shared-with-cell";
import { AgentDateCell } from "./agent-date-cell";
import { AgentNameCell } from "./agent-name-cell";
import { nextRunOf } from "./agent-row";

/** The columns of the list of automations. */
export const agentListColumns: DataTableColumn<Canvas>[] = [
  {
    id: "name",
    // The list is sorted by "title", though the column's own id is "name".
    header: () => <SortHeader sortKey="title" title="Name" analyticsPrefix="agent" />,
    cell: ({ row }) => <AgentNameCell canvas={row.original} />,
    size: 210,
    minSize: 150,
    enableHiding: false,
    meta: { avoidLinkWrap: true, loadingShape: "title", className: "py-0" },
  },
  {
    id: "trigger",
    header: "Trigger",
    // The cell and avoidLinkWrap below both take their input from triggersOf, so they judge the
    // same triggers and channels.
    cell: ({ row }) => <AgentTriggerCell {...triggersOf(row.original)} />,
    size: 160,
    minSize: 100,
    meta: { avoidLinkWrap: (canvas) => hasFurtherTriggers(triggersOf(canvas)), className: "py-0" },
  },
  {
    id: "last_run",
    accessorKey: "last_run_at",
    header: "Last run",
    cell: ({ row }) => <RunDateCell date={row.original.last_run_at} otherwise="No runs yet" />,
    // Has room for a date of last year with its time.
    size: 146,
    minSize: 100,
  },
  {
    id: "next_run",
    accessorKey: "next_run_at",
    header: "Next run",
    // Shows nextRunOf rather than the next_run_at named by the accessor. An automation that is off
    // thus reads "Nothing scheduled" even if a time is still stored, and one that is on without a
    // stored time gets it from its schedule.
    cell: ({ row }) => <RunDateCell date={nextRunOf(row.original)} otherwise="Nothing scheduled" />,
    size: 130,
    minSize: 100,
  },
  {
    id: "runs",
    accessorKey: "run_count",
    header: "Runs",
    // RunCountCell draws a link of its own just for counts above 0, and avoidLinkWrap below uses
    // the same limit. Change the two together, as links must not be nested in HTML.
    cell: ({ row }) => <RunCountCell canvas={row.original} />,
    size: 110,
    minSize: 110,
    meta: { avoidLinkWrap: ({ run_count = 0 }) => run_count > 0, className: "py-0" },
  },
  {
    id: "created_by",
    accessorKey: "creator",
    header: "Created by",
    cell: ({ row }) => <CreatorCell creator={row.original.creator} />,
    size: 80,
    minSize: 80,
    meta: { loadingShape: "face" },
  },
  {
    id: "shared_with",
    accessorKey: "permissions",
    header: "Shared with",
    cell: ({ row }) => <SharedWithCell canvas={row.original} />,
    size: 100,
    minSize: 80,
    meta: { avoidLinkWrap: true, loadingShape: "face", className: "text-clip py-0" },
  },
  {
    id: "last_edited",
    accessorKey: "updated_at",
    header: "Last edited",
    // Starts hidden through HIDDEN_AT_FIRST, as does the next column. The keys there must match
    // the ids here.
    cell: ({ row }) => <AgentDateCell date={row.original.updated_at ?? ""} />,
    size: 140,
    minSize: 80,
  },
  {
    id: "created_at",
    accessorKey: "created_at",
    header: "Created at",
    cell: ({ row }) => <AgentDateCell date={row.original.created_at ?? ""} />,
    size: 140,
    minSize: 80,
  },
  {
    id: "actions",
    header: "",
    // Size, minimum and maximum are equal, so the column keeps 32 whatever the others do. It can't
    // be hidden either, so each row keeps its menu.
    cell: ({ row }) => <ActionsCell canvas={row.original} />,
    size: 32,
    minSize: 32,
    maxSize: 32,
    enableHiding: false,
    enableResizing: false,
    meta: { avoidLinkWrap: true, className: "row-menu-cell p-0 text-right" },
  },
];

/** The table's own menu brings them into view. */
export const HIDDEN_AT_FIRST = { created_at: false, last_edited: false };

/**
 * The definition may be missing, in which case both come out undefined.
 */
function triggersOf({ prompt_blueprint }: Canvas) {
  return { triggers: prompt_blueprint?.triggers, channels: prompt_blueprint?.channels };
}

interface RunDateCellProps {
  readonly date: string | null | undefined;
  readonly otherwise: string;
}

/**
 * An absent date is told in words, so AgentDateCell is only ever given a real string. The column
 * supplies the words because a missing last run and a missing next run mean different things.
 */
function RunDateCell({ date, otherwise }: RunDateCellProps) {
  if (!date) return <span className="text-muted-foreground">{otherwise}</span>;
  return <AgentDateCell date={date} capitalizeText />;
}

interface CanvasCellProps {
  readonly canvas: Canvas;
}

function RunCountCell({ canvas }: CanvasCellProps) {
  // A missing count is taken as 0, as in the column's avoidLinkWrap.
  const { id, run_count = 0 } = canvas;
  // Without runs there is nothing to lead to, so the number is plain text.
  if (run_count === 0) return <span className="text-muted-foreground tabular-nums">0</span>;
  // Leads to the same page as the name cell, so tabIndex keeps it out of the Tab order and the
  // keyboard doesn't stop twice in a row. The hint is invisible rather than removed: it keeps its
  // room, and nothing shifts when the pointer comes over it.
  return (
    <AppLink
      unstyled
      to="/agents/$agentId"
      params={{ agentId: id }}
      data-tab-title={canvas.title || "Untitled automation"}
      analyticsId="automation-run-count-link"
      analyticsCategory="workflow-item"
      tabIndex={-1}
      className="group/runs flex items-center gap-2 tabular-nums"
    >
      {run_count}
      <span
        className={cn(
          buttonVariants({ variant: "outline", size: "xs" }),
          "invisible group-hover/runs:visible group-focus-visible/runs:visible",
        )}
      >
        Show all runs
      </span>
    </AppLink>
  );
}

/**
 * The label names the automation, since otherwise the menu buttons of all rows would sound alike
 * to a screen reader. An empty name falls back like a missing one.
 */
function ActionsCell({ canvas }: CanvasCellProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        size="iconXs"
        aria-label={`Actions for ${canvas.prompt_blueprint?.name || "Untitled automation"}`}
        analyticsId="automation-actions"
        analyticsCategory="automation-item-dropdown"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <CanvasItemMenuItems canvas={canvas} type="dropdown" />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
