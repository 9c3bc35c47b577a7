import { type LinkProps, useLinkProps } from "@tanstack/react-router";
import { flexRender, type RowData } from "@tanstack/react-table";
import { type ComponentProps, type MouseEvent, memo, type ReactNode } from "react";
import { useLinkClicks } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { isInsidePopupContent, isInteractiveElement } from "@/client/kit/menus/popup-elements";
import {
  type ColumnModel,
  type RowModel,
  rowNameId,
  selectionColumnId,
  type TableModel,
} from "./data-table-features";
import { TableCell } from "./table";

/** Where a row leads, as an `AppLink` takes it. */
export type RowLinkProps = LinkProps &
  Pick<ComponentProps<"a">, "onClick" | "aria-label" | "tabIndex"> & { "data-tab-title"?: string };

export interface RowContent<Data extends RowData> {
  readonly row: RowModel<Data>;
  readonly table: TableModel<Data>;
  readonly columns: readonly ColumnModel<Data>[];
  /** What the table hands to its cells. */
  readonly meta: object | undefined;
  /** Makes a row lead to a page. */
  readonly getRowLinkProps?: ((row: RowModel<Data>) => RowLinkProps | null | undefined) | undefined;
  readonly rowIsDraggable?: boolean | undefined;
}

/**
 * Whether a row would look as it did. The table makes all its rows again when a page is added to the list, and itself
 * whenever anything changes: a row of the same record at the same place is as good as the last.
 */
export function isSameRow<Data extends RowData, Props extends RowContent<Data>>(
  last: Props,
  next: Props,
): boolean {
  const names = Object.keys(next) as (keyof Props)[];
  return (
    last.row.original === next.row.original &&
    last.row.id === next.row.id &&
    last.row.index === next.row.index &&
    names.every((name) => name === "row" || name === "table" || last[name] === next[name])
  );
}

/** The cells of one record. Where the row has a link, each of them leads there, except those that keep out of it. */
export const RowCells = memo(Cells, isSameRow) as typeof Cells;

function Cells<Data extends RowData>({ getRowLinkProps, ...content }: RowContent<Data>) {
  const link = getRowLinkProps?.(content.row);
  if (link) return <LinkedCells {...content} link={link} />;
  return content.columns.map((column) => (
    <TableCell
      key={column.id}
      id={nameIdOf(content, column)}
      className={cn("overflow-hidden text-ellipsis", column.columnDef.meta?.className)}
    >
      {cellContent(content, column)}
    </TableCell>
  ));
}

/** One link's worth of work for the whole row, however many cells it has. */
function LinkedCells<Data extends RowData>({ link, ...content }: RowContent<Data> & { link: RowLinkProps }) {
  const clicks = useLinkClicks({
    analyticsId: "table-row-click",
    analyticsCategory: "table",
    onClick(event) {
      link.onClick?.(event);
      leaveToControls(event);
    },
  });
  const { ref, ...anchor } = useLinkProps({ ...link, ...clicks } as Parameters<typeof useLinkProps>[0]);
  const linked = content.columns.filter((column) => isLinked(column, content.row.original));

  return content.columns.map((column) => {
    const isInLink = linked.includes(column);
    const isFirst = column === linked[0];
    const children = cellContent(content, column);
    return (
      <TableCell
        key={column.id}
        id={nameIdOf(content, column)}
        className={cn(
          "overflow-hidden text-ellipsis",
          isInLink && "h-px in-data-sized:h-auto p-0",
          column.columnDef.meta?.className,
        )}
      >
        {isInLink ? (
          <a
            {...anchor}
            ref={isFirst ? ref : undefined}
            // One stop a row is enough for people who go through the page with the Tab key.
            tabIndex={isFirst ? link.tabIndex : -1}
            // Otherwise the pointer would take the link along instead of the row.
            draggable={content.rowIsDraggable ? false : undefined}
            className="block h-full min-h-9 content-center overflow-hidden text-ellipsis px-2 focus-visible:-outline-offset-2"
          >
            {children}
          </a>
        ) : (
          children
        )}
      </TableCell>
    );
  });
}

function nameIdOf<Data extends RowData>(
  { row, columns: [first, second] }: RowContent<Data>,
  column: ColumnModel<Data>,
): string | undefined {
  return first?.id === selectionColumnId && column === second ? rowNameId(row.id) : undefined;
}

function cellContent<Data extends RowData>(
  { row, table }: RowContent<Data>,
  column: ColumnModel<Data>,
): ReactNode {
  const cell = row.getAllCellsByColumnId()[column.id];
  return cell && flexRender(column.columnDef.cell, { ...cell.getContext(), table });
}

function isLinked<Data extends RowData>({ id, columnDef }: ColumnModel<Data>, record: Data): boolean {
  const avoidLinkWrap = columnDef.meta?.avoidLinkWrap ?? false;
  const isAvoided = typeof avoidLinkWrap === "function" ? avoidLinkWrap(record) : avoidLinkWrap;
  return id !== selectionColumnId && !isAvoided;
}

/** Keeps the link from being followed when the click was meant for a control in the cell, or in a popup of one. */
function leaveToControls(event: MouseEvent<HTMLAnchorElement>): void {
  const { target, currentTarget } = event;
  if (!(target instanceof Element)) return;
  if (currentTarget.contains(target)) {
    if (isInteractiveElement(target)) event.preventDefault();
  } else if (isInteractiveElement(target) || isInsidePopupContent(target)) {
    // A popup lies elsewhere in the page, and links in it must still open: only the router hears that this click
    // isn't for it.
    event.defaultPrevented = true;
  }
}
