/*
 * Draws a row of title cells for each header group and wraps it in a context menu that lists the
 * columns. Where resizing is on, a cell also carries the handle for the edge it shares with the
 * cell after it. Menu entries, handles and empty titles take their words from the column's id, not
 * from its header.
 */
import { flexRender, type RowData } from "@tanstack/react-table";
import { capitalize } from "@/client/core/format/words";
import { cn } from "@/client/kit/cn";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import { ContextMenuCheckboxItem } from "@/client/kit/menus/context-menu-items";
import { ColumnResizeHandle } from "./column-resize-handle";
import type { TableModel } from "./data-table-features";
import { TableHead, TableHeader, TableRow } from "./table";

interface DataTableHeaderProps<Data extends RowData> {
  readonly table: TableModel<Data>;
  readonly isResizable: boolean;
  readonly className?: string | undefined;
}

/** The column titles. Their context menu shows and hides columns. */
export function DataTableHeader<Data extends RowData>({
  table,
  isResizable,
  className,
}: DataTableHeaderProps<Data>) {
  return (
    <TableHeader className={className}>
      {table.getHeaderGroups().map(({ id, headers }) => (
        <ContextMenu key={id}>
          <ContextMenuTrigger
            render={
              <TableRow
                data-slot="table-row"
                tabIndex={-1}
                className="group/row text-secondary-foreground outline-none hover:bg-transparent"
              />
            }
          >
            {headers.map((header, index) => {
              const { column, isPlaceholder } = header;
              // Undefined for the last header, which therefore gets no handle: there is no
              // neighbour to take up the change.
              const next = headers[index + 1];
              // A header that is an empty string still gets a name for screen readers. The `table`
              // given here replaces the one in the header's own context, so header renderers work
              // with the same object as this component.
              return (
                <TableHead
                  key={header.id}
                  colSpan={header.colSpan > 1 ? header.colSpan : undefined}
                  className={cn("relative h-9", column.columnDef.meta?.className)}
                >
                  {column.columnDef.header === "" && (
                    <span className="sr-only">{columnLabel(column.id)}</span>
                  )}
                  {!isPlaceholder && flexRender(column.columnDef.header, { ...header.getContext(), table })}
                  {isResizable && next && column.getCanResize() && (
                    <ColumnResizeHandle
                      table={table}
                      column={column}
                      next={next.column}
                      label={columnLabel(column.id)}
                    />
                  )}
                </TableHead>
              );
            })}
          </ContextMenuTrigger>
          <ColumnMenu table={table} />
        </ContextMenu>
      ))}
    </TableHeader>
  );
}

/**
 * Goes through all leaf columns, not just the visible ones; otherwise a hidden column would vanish
 * from the menu and couldn't be brought back.
 */
function ColumnMenu<Data extends RowData>({ table }: { table: TableModel<Data> }) {
  return (
    <ContextMenuContent>
      {table.getAllLeafColumns().map((column) => (
        <ContextMenuCheckboxItem
          key={column.id}
          checked={column.getIsVisible()}
          disabled={!column.getCanHide()}
          onCheckedChange={(isVisible) => column.toggleVisibility(isVisible)}
        >
          {columnLabel(column.id)}
        </ContextMenuCheckboxItem>
      ))}
    </ContextMenuContent>
  );
}

/**
 * For example, `updated_at` becomes "Updated at".
 */
function columnLabel(columnId: string): string {
  return capitalize(columnId.replaceAll("_", " "));
}
