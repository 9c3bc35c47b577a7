import type { RowData } from "@tanstack/react-table";
import { type CSSProperties, cloneElement, type ReactNode, type SyntheticEvent, useState } from "react";
import { cn } from "@/client/kit/cn";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import type { RowSelection, TableModel } from "./data-table-features";
import { DataTableRow, type RowOptions } from "./data-table-row";
import { TableBody, TableCell, TableRow } from "./table";

export interface BodyOptions<Data extends RowData> extends RowOptions<Data> {
  /** What stands in place of the rows when there are none. */
  emptyState?: ReactNode;
  /** Rows across all columns, above those of the data. */
  beforeRows?: readonly { readonly id: string; readonly content: ReactNode }[] | undefined;
  /** The entries of a record's context menu; nothing leaves the click to the platform's own menu. */
  buildContextMenuContent?: ((record: Data) => ReactNode) | undefined;
}

/** Rows are drawn and left out together, some at a time. */
const ROWS_PER_GROUP = 20;

interface DataTableBodyProps<Data extends RowData> extends BodyOptions<Data> {
  readonly table: TableModel<Data>;
  readonly rowSelection: RowSelection;
  readonly isSelectable: boolean;
}

export function DataTableBody<Data extends RowData>({
  table,
  rowSelection,
  isSelectable,
  emptyState = "No results.",
  beforeRows = [],
  buildContextMenuContent,
  ...rowOptions
}: DataTableBodyProps<Data>) {
  const { rows, rowsById } = table.getRowModel();
  const columns = table.getVisibleLeafColumns();

  // One menu serves all rows: a thousand of them would make the list slow to draw.
  const [menu, setMenu] = useState<{ rowId: string; isOpen: boolean }>();
  const menuRecord = menu && rowsById[menu.rowId]?.original;
  const menuContent = menuRecord !== undefined && buildContextMenuContent?.(menuRecord);

  const chooseRow = (event: SyntheticEvent<HTMLElement> & { preventBaseUIHandler: () => void }) => {
    const rowId = rowIdOf(event.target);
    const record = rowId === undefined ? undefined : rowsById[rowId]?.original;
    if (rowId !== undefined && record !== undefined && buildContextMenuContent?.(record)) {
      setMenu({ rowId, isOpen: menu?.isOpen ?? false });
    } else {
      event.preventBaseUIHandler();
      event.stopPropagation();
    }
  };

  const groups = [];
  for (let start = 0; start < rows.length; start += ROWS_PER_GROUP) {
    const shown = rows
      .slice(start, start + ROWS_PER_GROUP)
      .map((row) => (
        <DataTableRow
          key={row.id}
          {...rowOptions}
          row={row}
          table={table}
          columns={columns}
          meta={table.options.meta}
          isSelected={rowSelection[row.id] === true}
          hasOpenMenu={menu?.isOpen === true && menu.rowId === row.id}
        />
      ));
    const group = <tbody data-slot="table-body" style={{ "--rows": shown.length } as CSSProperties} />;
    groups.push(
      buildContextMenuContent ? (
        <ContextMenuTrigger key={start} render={group} onContextMenu={chooseRow} onTouchStart={chooseRow}>
          {shown}
        </ContextMenuTrigger>
      ) : (
        cloneElement(group, { key: start }, shown)
      ),
    );
  }

  return (
    <>
      {beforeRows.length > 0 && (
        <tbody>
          {beforeRows.map(({ id, content }) => (
            <TableRow key={id}>
              <TableCell colSpan={columns.length} className={cn(isSelectable && "pl-8")}>
                {content}
              </TableCell>
            </TableRow>
          ))}
        </tbody>
      )}
      {rows.length === 0 && (
        <TableBody>
          <TableRow className="hover:bg-transparent">
            <TableCell colSpan={columns.length} className="h-24 text-center text-muted-foreground">
              {emptyState}
            </TableCell>
          </TableRow>
        </TableBody>
      )}
      <ContextMenu
        open={menu?.isOpen === true && Boolean(menuContent)}
        onOpenChange={(isOpen) => setMenu((current) => current && { ...current, isOpen })}
      >
        {groups}
        {menuContent && <ContextMenuContent key={menu?.rowId}>{menuContent}</ContextMenuContent>}
      </ContextMenu>
    </>
  );
}

function rowIdOf(target: EventTarget): string | undefined {
  return target instanceof Element
    ? target.closest<HTMLElement>("tr[data-row-id]")?.dataset.rowId
    : undefined;
}
