/*
 * Draws the grip on a header cell's right edge and turns pointer drags and arrow keys into new
 * sizes for the two columns beside it. A press stores where the pointer and both sizes stood. Each
 * later movement is measured from that snapshot, so limits and rounding never add up along the
 * way. Both inputs end in `move`, which writes to the table's sizing state.
 */
import { type RowData, Subscribe } from "@tanstack/react-table";
import { type KeyboardEvent, type PointerEvent, useState } from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { cn } from "@/client/kit/cn";
import type { ColumnModel, TableModel } from "./data-table-features";
import { limitMovement, type ResizedColumn } from "./resize-columns";

/**
 * In units of column size, not of the screen: a column drawn at twice its size moves 32 pixels a
 * press.
 */
const STEP_PX = 16;

interface Drag {
  readonly startX: number;
  readonly column: ResizedColumn;
  readonly next: ResizedColumn;
  /** How much wider than its size a column is drawn, in a table that has room to spare. */
  readonly stretch: number;
}

interface ColumnResizeHandleProps<Data extends RowData> {
  readonly table: TableModel<Data>;
  readonly column: ColumnModel<Data>;
  readonly next: ColumnModel<Data>;
  readonly label: string;
}

/** The edge between two columns. Dragged, or moved by the arrow keys, it gives the one what the other loses. */
export function ColumnResizeHandle<Data extends RowData>({
  table,
  column,
  next,
  label,
}: ColumnResizeHandleProps<Data>) {
  const [drag, setDrag] = useState<Drag>();

  // Adds to one size exactly what it takes from the other, so their sum stays. `wanted` counts
  // from the sizes in `from`, not from the last movement.
  const move = (from: Pick<Drag, "column" | "next">, wanted: number) => {
    const movement = limitMovement(from.column, from.next, wanted);
    table.setColumnSizing((sizes) => ({
      ...sizes,
      [column.id]: from.column.size + movement,
      [next.id]: from.next.size - movement,
    }));
  };
  const handlePointerDown = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== PRIMARY_BUTTON) return;
    event.preventDefault();
    // All movements come here from now on, also from outside the window.
    event.currentTarget.setPointerCapture(event.pointerId);
    // The parent is the header cell. With a size of 200 drawn 400 wide, `stretch` is 2, and 50
    // pixels of pointer travel change the size by 25.
    const drawnWidth = event.currentTarget.parentElement?.getBoundingClientRect().width ?? column.getSize();
    setDrag({
      startX: event.clientX,
      column: sizeOf(column),
      next: sizeOf(next),
      stretch: drawnWidth / column.getSize(),
    });
  };
  const handleKeyDown = (event: KeyboardEvent) => {
    // Other keys find no step and keep what they do in the browser.
    const step = { ArrowLeft: -STEP_PX, ArrowRight: STEP_PX }[event.key];
    if (!step) return;
    event.preventDefault();
    move({ column: sizeOf(column), next: sizeOf(next) }, step);
  };

  // Subscribes to the sizes itself, because `DataTable` doesn't render again when they change and
  // `aria-valuenow` would go stale. Losing the pointer capture ends a drag, whether the button was
  // released or the browser cancelled it.
  return (
    <Subscribe source={table.atoms.columnSizing} selector={() => Math.round(column.getSize())}>
      {(size) => (
        // biome-ignore lint/a11y/useSemanticElements: a rule can't be dragged.
        <div
          data-slot="column-resize-handle"
          role="separator"
          aria-label={`Resize ${label}`}
          aria-orientation="vertical"
          aria-valuenow={size}
          aria-valuemin={column.columnDef.minSize}
          tabIndex={0}
          className={cn(
            "absolute inset-y-0 right-0 w-2 cursor-col-resize touch-none select-none outline-none",
            "after:absolute after:inset-y-2 after:right-0 after:w-0.5 after:rounded-full after:bg-border-strong after:opacity-0",
            "focus-visible:after:bg-main-500 focus-visible:after:opacity-100 group-hover/row:after:opacity-100",
            drag && "after:bg-primary! after:opacity-100!",
          )}
          onPointerDown={handlePointerDown}
          onPointerMove={(event) => drag && move(drag, (event.clientX - drag.startX) / drag.stretch)}
          onLostPointerCapture={() => setDrag(undefined)}
          onKeyDown={handleKeyDown}
        />
      )}
    </Subscribe>
  );
}

/**
 * A column without limits of its own may shrink to 0 and grow without end.
 */
function sizeOf<Data extends RowData>(column: ColumnModel<Data>): ResizedColumn {
  const { minSize = 0, maxSize = Number.POSITIVE_INFINITY } = column.columnDef;
  return { size: column.getSize(), minSize, maxSize };
}
