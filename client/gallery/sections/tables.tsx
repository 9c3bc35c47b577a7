/*
 * Shows tables and the filters that go with them. One set of columns serves three data tables,
 * with rows, empty and loading, each adapting it in its own way. A further table is put together
 * from the bare parts and sorts its rows itself. Sorting and filter choices live in local state,
 * and the filters aren't connected to any table.
 */
import { useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { ContextMenuItem } from "@/client/kit/menus/context-menu-items";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { DataTable } from "@/client/kit/table/data-table";
import type { DataTableColumn } from "@/client/kit/table/data-table-features";
import { FilterTabs } from "@/client/kit/table/filter-tabs";
import { FilterTriggerButton } from "@/client/kit/table/filter-trigger-button";
import { type Sort, SortHeaderButton } from "@/client/kit/table/sort-header";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";

interface Canvas {
  readonly id: string;
  readonly title: string;
  readonly folder: string;
  readonly state: string;
}

/**
 * The second title is far longer than its column of 260 is wide, which shows how a cell deals with
 * text that doesn't fit.
 */
const canvases: readonly Canvas[] = [
  { id: "plan", title: "Launch plan", folder: "Product", state: "Shared" },
  {
    id: "pricing",
    title: "Pricing questions from the beta teams, sorted by how often they came",
    folder: "Sales",
    state: "Private",
  },
  { id: "hiring", title: "Hiring loop", folder: "People", state: "Shared" },
];

/**
 * The order matters, since the empty table takes the first three and thereby drops the actions.
 * Title and actions can't be hidden, so a row keeps its name and its menu whatever the user picks.
 * The actions column has the same size, minimum and maximum, 44, and so keeps its width when
 * columns are resized.
 */
const columns: DataTableColumn<Canvas>[] = [
  {
    id: "title",
    header: "Title",
    size: 260,
    minSize: 120,
    enableHiding: false,
    cell: ({ row }) => row.original.title,
  },
  { id: "folder", header: "Folder", size: 120, minSize: 80, cell: ({ row }) => row.original.folder },
  {
    id: "state",
    header: "State",
    size: 90,
    minSize: 80,
    cell: ({ row }) => <Badge>{row.original.state}</Badge>,
  },
  {
    id: "actions",
    header: "",
    size: 44,
    minSize: 44,
    maxSize: 44,
    enableHiding: false,
    // Ignores the row, so each row gets the same menu.
    cell: () => <Actions />,
  },
];

/**
 * Only the title column is copied and given a loading shape; the others are passed on as they are.
 * Spreading keeps the shared column untouched, so the tables with data don't pick up the extra
 * meta. The const assertion keeps "title" a literal type instead of a plain string.
 */
const loadingColumns = columns.map((column) =>
  column.id === "title" ? { ...column, meta: { loadingShape: "title" } as const } : column,
);

function Actions() {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger size="iconXs" aria-label="More actions">
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem>Rename</DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

/**
 * The columns and rows handed to the first table are constants outside the component, so they stay
 * the same objects from render to render. Row ids come from the data instead of the position, and
 * the same id fills the link to the canvas. The extra row for a new canvas comes in through
 * beforeRows and so isn't part of the data.
 */
function Tables() {
  return (
    <>
      <Specimen
        title="Records"
        note="Rows lead to a page and can be dragged. A right click on a row opens its menu, one on a title the choice of columns."
        className="block"
      >
        <DataTable
          columns={columns}
          data={canvases}
          getRowId={(canvas) => canvas.id}
          getRowLinkProps={({ id }) => ({ to: "/m/$canvasId", params: { canvasId: id } })}
          buildContextMenuContent={({ title }) => <ContextMenuItem>Rename {title}</ContextMenuItem>}
          beforeRows={[
            {
              id: "new",
              content: (
                <Button variant="link" size="fitContent">
                  New canvas
                </Button>
              ),
            },
          ]}
          bulkActions={[{ label: "Share", onClick: () => {} }]}
          showRowSelectionOnHover={false}
          enableColumnResizing
          rowIsDraggable
        />
      </Specimen>
      <Specimen title="Nothing to list" className="block">
        <DataTable
          columns={columns.slice(0, 3)}
          data={[]}
          emptyState="Canvases that you share appear here."
        />
      </Specimen>
      <Specimen title="Rows on their way" note="They show after 300 ms." className="block">
        <DataTable columns={loadingColumns} data={[]} isLoading enableColumnResizing />
      </Specimen>
      <Specimen title="By hand" className="block">
        <SortedByHand />
      </Specimen>
      <Specimen title="Filters">
        <Filters />
      </Specimen>
    </>
  );
}

/**
 * The header button only reports the wanted sort; the order is worked out here during rendering.
 * Ascending gives 14, 15, 16 with 518, 555 and 592 credits, each the day times 37. Descending uses
 * toReversed, which returns a copy, where reverse would change the array in place. The selected
 * mark depends on day 15, so it moves with its row.
 */
function SortedByHand() {
  const [sort, setSort] = useState<Sort>({ sortBy: "day", sortDirection: "asc" });
  const days = [14, 15, 16];
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>
            <SortHeaderButton
              sortKey="day"
              title="Day"
              sort={sort}
              onSortChange={setSort}
              analyticsPrefix="days"
            />
          </TableHead>
          <TableHead className="text-right">Credits</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {(sort.sortDirection === "desc" ? days.toReversed() : days).map((day) => (
          <TableRow key={day} data-state={day === 15 ? "selected" : undefined}>
            <TableCell>{day} March</TableCell>
            <TableCell className="text-right tabular-nums">{day * 37}</TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

/**
 * The const assertion keeps the values as literals, from which the type of the view state below is
 * derived. An entry added here is then accepted there without a second change.
 */
const VIEWS = [
  { value: "all", label: "All" },
  { value: "mine", label: "Created by me" },
  { value: "archived", label: "Archived", disabled: true },
] as const;

function Filters() {
  const [view, setView] = useState<(typeof VIEWS)[number]["value"]>("all");
  // Starts with a long name to give truncateValue something to shorten. Clearing sets the owner to
  // undefined, and with it the clear handler goes away too, so an empty filter offers nothing to
  // clear.
  const [owner, setOwner] = useState<string | undefined>("Wilhelmina van der Westhuizen");
  return (
    <>
      <FilterTabs
        items={VIEWS}
        value={view}
        onValueChange={setView}
        analyticsIdPrefix="view"
        aria-label="View"
      />
      <FilterTriggerButton label="Status" prefix="Status:" />
      <FilterTriggerButton label="Show" prefix="Show:" value="Shared with me" />
      <FilterTriggerButton
        label="Owner"
        prefix="Owner:"
        value={owner}
        truncateValue
        onClear={owner ? () => setOwner(undefined) : undefined}
      />
    </>
  );
}

export default { title: "Tables and filters", view: Tables };
