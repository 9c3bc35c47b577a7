import type { DragEvent } from "react";
import type { Canvas } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { dragKind } from "@/client/library/drags/drag-data";
import { createDragImage } from "@/client/library/drags/drag-image";

interface DraggedCanvas {
  readonly canvasId: string;
  /** May be empty. */
  readonly canvasTitle: string;
  /** The folder that the canvas lies in when the drag starts. */
  readonly currentFolderId: string | null;
}

/** Never empty. */
export type CanvasDragPayload = readonly DraggedCanvas[];

export const canvasDrag = dragKind("application/x-korvel-canvases", isCanvasDragPayload);

/** The image looks like a pile of cards. */
const PILE = "shadow-[4px_4px_0_-1px_var(--color-popover),4px_4px_0_0_var(--color-border)]";

/** Lets people drag a row onto a folder, with all selected rows when it is one of them. */
export function startCanvasRowDrag(event: DragEvent, canvas: Canvas, selected: readonly Canvas[]): void {
  const dragged = selected.some(({ id }) => id === canvas.id) ? selected : [canvas];
  canvasDrag.write(
    event,
    dragged.map(({ id, title, folder, folder_id }) => ({
      canvasId: id,
      canvasTitle: title ?? "",
      currentFolderId: folder?.id ?? folder_id ?? null,
    })),
  );
  const label =
    dragged.length > 1
      ? `${dragged.length} ${entityLabels.canvases}`
      : canvas.title || capitalize(entityLabels.canvas);
  event.dataTransfer.effectAllowed = "move";
  event.dataTransfer.setDragImage(createCanvasDragImage(label, dragged.length), 0, 0);
}

export function createCanvasDragImage(label: string, count: number): HTMLElement {
  return createDragImage(label, count > 1 ? PILE : "");
}

function isCanvasDragPayload(value: unknown): value is CanvasDragPayload {
  return Array.isArray(value) && value.length > 0 && value.every(isDraggedCanvas);
}

function isDraggedCanvas(value: unknown): value is DraggedCanvas {
  const { canvasId, canvasTitle, currentFolderId } = (value ?? {}) as Record<string, unknown>;
  const isFolderId = currentFolderId === null || typeof currentFolderId === "string";
  return typeof canvasId === "string" && typeof canvasTitle === "string" && isFolderId;
}
