import {
  type Column,
  type ColumnDef,
  columnResizingFeature,
  columnSizingFeature,
  columnVisibilityFeature,
  type Row,
  type RowData,
  rowSelectionFeature,
  type Table,
  tableFeatures,
} from "@tanstack/react-table";

declare module "@tanstack/react-table" {
  interface ColumnMeta<in out TFeatures, in out TData, TValue> {
    /** Of the column's header and body cells. */
    className?: string;
    /** Keeps the column's cells out of the row's link. */
    avoidLinkWrap?: boolean | ((record: TData) => boolean);
    /** What stands in the column while rows load: a text unless told otherwise, nothing where it holds controls. */
    loadingShape?: "title" | "text" | "face" | "none";
  }
}

/** What the kit's data tables keep of their rows and columns. */
export const dataTableFeatures = tableFeatures({
  columnVisibilityFeature,
  rowSelectionFeature,
  columnSizingFeature,
  columnResizingFeature,
});

type Features = typeof dataTableFeatures;

/** How a caller describes a column. */
export type DataTableColumn<Data extends RowData> = ColumnDef<Features, Data>;

export type TableModel<Data extends RowData> = Table<Features, Data>;
export type RowModel<Data extends RowData> = Row<Features, Data>;
export type ColumnModel<Data extends RowData> = Column<Features, Data>;

/** The column of boxes that select rows. */
export const selectionColumnId = "select";

/** The element that names a row for the box that selects it: the cell after the box. */
export function rowNameId(rowId: string): string {
  return `row-name-${rowId}`;
}

/** The ids of the selected rows. */
export type RowSelection = Record<string, true>;
