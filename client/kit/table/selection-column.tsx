import { type RowData, Subscribe } from "@tanstack/react-table";
import type { ComponentProps, MouseEvent } from "react";
import { cn } from "@/client/kit/cn";
import { CHECKBOX_CLASSES, CheckMark } from "@/client/kit/forms/checkbox";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import {
  type DataTableColumn,
  type RowModel,
  rowNameId,
  selectionColumnId,
  type TableModel,
} from "./data-table-features";

const WIDTH_PX = 24;

/** The boxes before the rows, and the one over them. */
export const selectionColumn: DataTableColumn<RowData> = {
  id: selectionColumnId,
  size: WIDTH_PX,
  minSize: WIDTH_PX,
  maxSize: WIDTH_PX,
  enableHiding: false,
  enableResizing: false,
  header: ({ table }) => <SelectAllBox table={table} />,
  cell: ({ row }) => <SelectRowBox row={row} />,
  meta: { className: "w-6 min-w-6 overflow-visible p-0" },
};

function SelectAllBox({ table }: { table: TableModel<RowData> }) {
  return (
    <Subscribe source={table.atoms.rowSelection}>
      {() => {
        const isAnySelected = table.getIsSomeRowsSelected();
        return (
          <Tooltip content="Select all rows">
            <SelectionBox
              aria-label="Select all"
              state={table.getIsAllRowsSelected() ? "checked" : isAnySelected ? "indeterminate" : "unchecked"}
              onClick={() => table.toggleAllRowsSelected(!isAnySelected, { deselectAll: true })}
            />
          </Tooltip>
        );
      }}
    </Subscribe>
  );
}

function SelectRowBox({ row }: { row: RowModel<RowData> }) {
  return (
    <Subscribe source={row.table.atoms.rowSelection} selector={(selection) => selection[row.id] === true}>
      {(isSelected) => (
        <SelectionBox
          aria-label="Select row"
          aria-describedby={rowNameId(row.id)}
          data-editor-tooltip="Select row"
          data-editor-tooltip-side="bottom"
          data-editor-tooltip-shortcut="selectRow"
          state={isSelected ? "checked" : "unchecked"}
          onClick={({ shiftKey }) => toggleRow(row, !isSelected, shiftKey)}
        />
      )}
    </Subscribe>
  );
}

/** Selects or deselects a row; as a range, all rows from the one toggled before. */
export function toggleRow<Data extends RowData>(
  row: RowModel<Data>,
  checked: boolean,
  shiftKey: boolean,
): void {
  // Rows are made anew when the data changes, and only a current one knows its place.
  row.table.getRow(row.id).getToggleSelectedHandler()({ target: { checked }, shiftKey });
}

const BOX_CLASSES = cn(
  CHECKBOX_CLASSES,
  // Takes clicks on the whole cell around it.
  "mx-auto after:-inset-x-[6px] after:-inset-y-[12px]",
  // Not by opacity, which would make a layer of every box, nor slowly: a list that scrolls under the pointer would be
  // painted over and over.
  "transition-none",
  "group-data-hover-selection/table:not-data-checked:not-data-indeterminate:border-transparent",
  "not-data-checked:not-data-indeterminate:group-hover/row:border-input! not-data-checked:not-data-indeterminate:group-has-focus-visible/row:border-input!",
);

interface SelectionBoxProps extends ComponentProps<"button"> {
  readonly state: "checked" | "indeterminate" | "unchecked";
}

/** A check box that costs a long list little: a thousand of the kit's own take half a second to draw. */
function SelectionBox({ state, ...props }: SelectionBoxProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a native box can't hold the kit's marks.
    <button
      type="button"
      role="checkbox"
      aria-checked={state === "indeterminate" ? "mixed" : state === "checked"}
      data-slot="checkbox"
      data-checked={state === "checked" || undefined}
      data-indeterminate={state === "indeterminate" || undefined}
      {...props}
      onMouseDown={focusRow}
      className={BOX_CLASSES}
    >
      {state !== "unchecked" && <CheckMark isIndeterminate={state === "indeterminate"} />}
    </button>
  );
}

/**
 * A box that kept the focus after a click would take the Space key from the row that the pointer goes to next. The
 * row takes it, so that the keyboard goes on from there.
 */
function focusRow(event: MouseEvent<HTMLElement>): void {
  event.preventDefault();
  event.currentTarget.closest("tr")?.focus({ preventScroll: true });
}
