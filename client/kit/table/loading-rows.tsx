/*
 * Draws a table body of placeholders from the column models it is given, so each cell carries the
 * class its column's meta sets. CellShape then picks what a cell shows, from the column's meta or,
 * where that names no shape, from its id and width limits. One hidden status text stands in the
 * very first cell, so the wait is told once rather than in every row.
 */
import type { RowData } from "@tanstack/react-table";
import { cn } from "@/client/kit/cn";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { type ColumnModel, selectionColumnId } from "./data-table-features";
import { TableBody, TableCell, TableRow } from "./table";

/**
 * More rows than title widths, so the widths start over: row 6 takes 6 % 6 = 0, w-36 again, and
 * row 7 takes w-52.
 */
const ROW_COUNT = 8;
/** Rows of one length would look like a pattern. */
const TITLE_WIDTHS = ["w-36", "w-52", "w-24", "w-60", "w-44", "w-32"];

/** Keeps the shape of a table whose rows are on their way. */
export function LoadingRows<Data extends RowData>({ columns }: { columns: readonly ColumnModel<Data>[] }) {
  return (
    <TableBody className="animate-appear-late">
      {Array.from({ length: ROW_COUNT }, (_, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows hold nothing but their place.
        <TableRow key={row} className="hover:bg-transparent">
          {columns.map((column, place) => (
            <TableCell key={column.id} className={cn("py-0", column.columnDef.meta?.className)}>
              <div className="flex h-9 items-center gap-2">
                {row === 0 && place === 0 && (
                  <span role="status" className="sr-only">
                    Loading
                  </span>
                )}
                <CellShape column={column} titleWidth={TITLE_WIDTHS[row % TITLE_WIDTHS.length]} />
              </div>
            </TableCell>
          ))}
        </TableRow>
      ))}
    </TableBody>
  );
}

interface CellShapeProps<Data extends RowData> {
  readonly column: ColumnModel<Data>;
  readonly titleWidth: string | undefined;
}

function CellShape<Data extends RowData>({ column, titleWidth }: CellShapeProps<Data>) {
  const { meta, minSize, maxSize } = column.columnDef;
  // Equal limits, such as 40 and 40 from fixedWidth(40), mark a column without text. Two missing
  // limits would be equal too, hence the check for undefined.
  const isForControls = column.id === selectionColumnId || (minSize !== undefined && minSize === maxSize);
  switch (meta?.loadingShape ?? (isForControls ? "none" : "text")) {
    case "none":
      return null;
    case "face":
      return <Skeleton className="size-5 rounded-full" />;
    case "title":
      return (
        <>
          <Skeleton className="size-4 shrink-0 rounded-sm" />
          <Skeleton className={cn("h-3 max-w-full", titleWidth)} />
        </>
      );
    case "text":
      return <Skeleton className="h-3 w-full max-w-28" />;
  }
}
