import type { Canvas } from "@/api/types";

/**
 * Whether history and export of a canvas's text are offered over the text itself. Who came by the link alone has a text
 * without a bar above it: there they are in the menu of the canvas.
 */
export function hasPanelDocumentActions(canvas: Pick<Canvas, "type">): boolean {
  return canvas.type !== "shared";
}
