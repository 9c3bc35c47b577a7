/*
 * Draws one record as a table row, leaves its cells to `RowCells`, and skips drawing while
 * `isSameRow` finds the props unchanged. Selection and open menu come in as booleans worked out by
 * the table's body.
 */
import type { RowData } from "@tanstack/react-table";
import { type DragEvent, memo } from "react";
import { cn } from "@/client/kit/cn";
import type { TableModel } from "./data-table-features";
import { isSameRow, RowCells, type RowContent } from "./row-cells";
import { TableRow } from "./table";

export interface RowOptions<Data extends RowData>
  extends Pick<RowContent<Data>, "getRowLinkProps" | "rowIsDraggable"> {
  /** A row starts to be dragged; `selectedRecords` are those of all selected rows. */
  onDragStart?: ((event: DragEvent<HTMLElement>, record: Data, selectedRecords: Data[]) => void) | undefined;
}

interface DataTableRowProps<Data extends RowData> extends RowOptions<Data>, RowContent<Data> {
  readonly isSelected: boolean;
  readonly hasOpenMenu: boolean;
}

function Row<Data extends RowData>({
  isSelected,
  hasOpenMenu,
  onDragStart,
  ...content
}: DataTableRowProps<Data>) {
  // The default is for the row element only; `content` passes the caller's value on to the cells
  // as it came. The selected records are gathered when a drag starts, not at each render.
  const { row, table, rowIsDraggable = false } = content;
  return (
    <TableRow
      data-row-id={row.id}
      data-state={isSelected ? "selected" : undefined}
      tabIndex={-1}
      draggable={rowIsDraggable}
      onDragStart={(event) => onDragStart?.(event, row.original, selectedRecords(table))}
      className={cn("group/row outline-none", rowIsDraggable && "cursor-grab", hasOpenMenu && "bg-accent")}
    >
      <RowCells {...content} />
    </TableRow>
  );
}

/** One record of a data table. */
export const DataTableRow = memo(Row, isSameRow) as typeof Row;

/**
 * Gives the callers' own records instead of table rows. The bulk actions use it as well as
 * dragging.
 */
export function selectedRecords<Data extends RowData>(table: TableModel<Data>): Data[] {
  return table.getSelectedRowModel().rows.map((row) => row.original);
}
