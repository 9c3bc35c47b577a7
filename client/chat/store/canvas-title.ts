import { appQueryClient } from "@/client/core/api/queries";
import { updateCachedCanvas } from "@/client/core/queries/canvases";
import { setCanvasState } from "./canvas-states";

/** Shows a canvas's new title wherever the canvas is shown. */
export function setCanvasTitle(canvasId: string, title: string): void {
  setCanvasState(canvasId, { title });
  updateCachedCanvas(appQueryClient, canvasId, (canvas) => ({ ...canvas, title }));
}
