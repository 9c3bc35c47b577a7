import type { RowData } from "@tanstack/react-table";
import type { CSSProperties, ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { ContextMenu, ContextMenuContent, ContextMenuTrigger } from "@/client/kit/menus/context-menu";
import type { RowSelection, TableModel } from "./data-table-features";
import { DataTableRow, type RowOptions } from "./data-table-row";
import { LoadingRows } from "./loading-rows";
import { TableBody, TableCell, TableRow } from "./table";
import { type BuildMenu, useRowMenu } from "./use-row-menu";

/** The browser draws and leaves out this many rows together; fewer would cost it more groups, more a longer wait. */
const ROWS_PER_GROUP = 20;

export interface BodyOptions<Data extends RowData> extends RowOptions<Data> {
  /** What stands in place of the rows when there are none. */
  emptyState?: ReactNode;
  /** Shows the shape of rows to come while there are none. */
  isLoading?: boolean | undefined;
  /** Rows across all columns, above those of the data. */
  beforeRows?: readonly { readonly id: string; readonly content: ReactNode }[] | undefined;
  /** A record without entries leaves the click to the platform's own menu. */
  buildContextMenuContent?: BuildMenu<Data> | undefined;
}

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
  isLoading = false,
  beforeRows = [],
  buildContextMenuContent,
  ...rowOptions
}: DataTableBodyProps<Data>) {
  const { rows } = table.getRowModel();
  const columns = table.getVisibleLeafColumns();
  const menu = useRowMenu(table, buildContextMenuContent);

  return (
    <>
      {beforeRows.length > 0 && (
        <TableBody>
          {beforeRows.map(({ id, content }) => (
            <TableRow key={id}>
              <TableCell colSpan={columns.length} className={cn(isSelectable && "pl-8")}>
                {content}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      )}
      {rows.length === 0 && isLoading && <LoadingRows columns={columns} />}
      {rows.length === 0 && !isLoading && (
        <TableBody>
          <TableRow className="hover:bg-transparent">
            <TableCell colSpan={columns.length} className="p-0 text-center text-muted-foreground">
              {/* In the middle of what is seen of the table, which may be wider. */}
              <div
                data-slot="table-message"
                className="sticky left-0 grid min-h-24 w-[100cqw] items-center whitespace-normal p-2"
              >
                <div>{emptyState}</div>
              </div>
            </TableCell>
          </TableRow>
        </TableBody>
      )}
      <ContextMenu open={menu.isOpen} onOpenChange={menu.setIsOpen}>
        {inGroups(rows).map((group, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a group is a place in the list, whatever stands there.
          <RowGroup key={index} size={group.length} onMenu={buildContextMenuContent && menu.chooseRow}>
            {group.map((row) => (
              <DataTableRow
                key={row.id}
                {...rowOptions}
                row={row}
                table={table}
                columns={columns}
                meta={table.options.meta}
                isSelected={rowSelection[row.id] === true}
                hasOpenMenu={menu.isOpen && menu.rowId === row.id}
              />
            ))}
          </RowGroup>
        ))}
        {menu.content && <ContextMenuContent key={menu.rowId}>{menu.content}</ContextMenuContent>}
      </ContextMenu>
    </>
  );
}

interface RowGroupProps {
  readonly size: number;
  readonly onMenu: ReturnType<typeof useRowMenu>["chooseRow"] | undefined;
  readonly children: ReactNode;
}

function RowGroup({ size, onMenu, children }: RowGroupProps) {
  const style = { "--rows": size } as CSSProperties;
  if (!onMenu) return <TableBody style={style}>{children}</TableBody>;
  return (
    <ContextMenuTrigger
      render={<TableBody data-slot="table-body" style={style} />}
      onContextMenu={onMenu}
      onTouchStart={onMenu}
    >
      {children}
    </ContextMenuTrigger>
  );
}

function inGroups<Row>(rows: readonly Row[]): Row[][] {
  const count = Math.ceil(rows.length / ROWS_PER_GROUP);
  return Array.from({ length: count }, (_, index) =>
    rows.slice(index * ROWS_PER_GROUP, (index + 1) * ROWS_PER_GROUP),
  );
}
