import type { Canvas } from "@/api/types";
import type { DataTableProps } from "@/client/kit/table/data-table";
import { CanvasItemMenuItems } from "@/client/library/item-menu/canvas-item-menu-items";
import { startCanvasRowDrag } from "./canvas-drag";
import { canvasTableColumns } from "./canvas-table-columns";

/** How every table of canvases treats its rows: they lead to their canvas, have its menu and can be dragged to folders. */
export const canvasTableRows = {
  columns: canvasTableColumns,
  getRowId: ({ id }) => id,
  getRowLinkProps: ({ original }) => ({
    to: "/m/$canvasId",
    params: { canvasId: original.id },
    "data-tab-title": original.title || "Untitled canvas",
    // The title is a link of its own, and one stop a row is enough.
    tabIndex: -1,
  }),
  buildContextMenuContent: (canvas) => <CanvasItemMenuItems canvas={canvas} type="contextMenu" />,
  rowIsDraggable: true,
  onDragStart: startCanvasRowDrag,
  // Gives the table the layout in which the browser leaves rows out of view alone.
  enableColumnResizing: true,
} satisfies Omit<DataTableProps<Canvas>, "data">;
