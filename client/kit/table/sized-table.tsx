import { type RowData, Subscribe } from "@tanstack/react-table";
import type { ColumnModel, TableModel } from "./data-table-features";
import { Table, type TableProps } from "./table";
import "./data-table.css";

interface SizedTableProps<Data extends RowData> extends TableProps {
  readonly table: TableModel<Data>;
}

/** A table whose columns have widths of their own. Dragging an edge draws nothing anew but this frame. */
export function SizedTable<Data extends RowData>({ table, ...props }: SizedTableProps<Data>) {
  return (
    <Subscribe source={table.atoms.columnSizing}>
      {() => {
        const columns = table.getVisibleLeafColumns();
        // The rows take the columns over from here.
        const style = { gridTemplateColumns: columns.map(track).join(" "), width: table.getTotalSize() };
        return <Table {...props} data-sized style={style} />;
      }}
    </Subscribe>
  );
}

/** In a table wider than its columns they share what is left over, each by its size; a fixed one takes no part. */
function track<Data extends RowData>(column: ColumnModel<Data>): string {
  const { minSize, maxSize } = column.columnDef;
  return minSize === maxSize ? `${column.getSize()}px` : `minmax(0, ${column.getSize()}fr)`;
}
