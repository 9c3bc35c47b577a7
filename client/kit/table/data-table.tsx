import { type RowData, useTable } from "@tanstack/react-table";
import { useEffect, useEffectEvent, useRef } from "react";
import { cn } from "@/client/kit/cn";
import { type BulkAction, BulkActionBar } from "./bulk-action-bar";
import { type BodyOptions, DataTableBody } from "./data-table-body";
import { type DataTableColumn, dataTableFeatures } from "./data-table-features";
import { DataTableHeader } from "./data-table-header";
import { selectedRecords } from "./data-table-row";
import { selectionColumn, toggleRow } from "./selection-column";
import { SizedTable } from "./sized-table";
import { Table } from "./table";
import { type RowSelectionOptions, useRowSelection } from "./use-row-selection";
import { useSpaceSelectsRow } from "./use-space-selects-row";

export interface DataTableProps<Data extends RowData> extends BodyOptions<Data>, RowSelectionOptions {
  columns: readonly DataTableColumn<Data>[];
  data: readonly Data[];
  /** Needed wherever rows can be selected: a selection holds ids. */
  getRowId?: ((record: Data) => string) | undefined;
  /** By column id; those not named are visible. */
  initialColumnVisibility?: Record<string, boolean> | undefined;
  /** Handed to the columns' headers and cells as `table.options.meta`. */
  meta?: object | undefined;
  /** With at least one, rows can be selected. */
  bulkActions?: readonly BulkAction<Data>[] | undefined;
  secondaryBulkActions?: readonly BulkAction<Data>[] | undefined;
  enableColumnResizing?: boolean | undefined;
  /** False shows the boxes of unselected rows always, not only under the pointer and the keyboard. */
  showRowSelectionOnHover?: boolean | undefined;
  className?: string | undefined;
  tableHeaderClassName?: string | undefined;
  bulkActionBarClassName?: string | undefined;
}

const NO_ACTIONS: readonly never[] = [];

/** A list of records in columns, which can be shown, hidden and resized, with actions on one row or on many. */
export function DataTable<Data extends RowData>({
  columns,
  data,
  getRowId,
  initialColumnVisibility = {},
  meta,
  bulkActions = NO_ACTIONS,
  secondaryBulkActions,
  enableColumnResizing = false,
  showRowSelectionOnHover = true,
  rowSelection,
  onRowSelectionChange,
  className,
  tableHeaderClassName,
  bulkActionBarClassName,
  ...bodyOptions
}: DataTableProps<Data>) {
  const container = useRef<HTMLDivElement>(null);
  const isSelectable = bulkActions.length > 0;
  const { selection, changeSelection, wasClearedOutside } = useRowSelection({
    rowSelection,
    onRowSelectionChange,
  });
  const table = useTable(
    {
      features: dataTableFeatures,
      columns: isSelectable ? [selectionColumn as unknown as DataTableColumn<Data>, ...columns] : columns,
      data,
      getRowId,
      meta,
      enableColumnResizing,
      initialState: { columnVisibility: initialColumnVisibility },
      state: { rowSelection: selection },
      onRowSelectionChange: changeSelection,
      isRowRangeSelectionEvent: (event) => (event as MouseEvent).shiftKey && !wasClearedOutside(),
    },
    // Column sizes are left out: while an edge is dragged only the widths follow.
    ({ columnVisibility }) => ({ columnVisibility }),
  );

  const dropMissingRows = useEffectEvent(() => {
    const { rowsById } = table.getCoreRowModel();
    const ids = Object.keys(selection);
    const present = ids.filter((id) => id in rowsById);
    if (present.length < ids.length) changeSelection(Object.fromEntries(present.map((id) => [id, true])));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only new data can take selected rows away.
  useEffect(() => dropMissingRows(), [data]);

  useSpaceSelectsRow(container, isSelectable, (rowId, event) => {
    toggleRow(table.getRow(rowId), !selection[rowId], event.shiftKey);
  });

  const selectedRows = selectedRecords(table);
  const frame = {
    containerRef: container,
    "data-hover-selection": showRowSelectionOnHover || undefined,
    className: cn("group/table", className),
    children: (
      <>
        <DataTableHeader table={table} isResizable={enableColumnResizing} className={tableHeaderClassName} />
        <DataTableBody {...bodyOptions} table={table} rowSelection={selection} isSelectable={isSelectable} />
      </>
    ),
  };
  return (
    <>
      {enableColumnResizing ? <SizedTable {...frame} table={table} /> : <Table {...frame} />}
      {isSelectable && (
        <BulkActionBar
          selectedCount={selectedRows.length}
          actions={bulkActions}
          secondaryActions={secondaryBulkActions}
          selectedRows={selectedRows}
          onClearSelection={() => table.resetRowSelection(true)}
          anchorRef={container}
          className={bulkActionBarClassName}
        />
      )}
    </>
  );
}
