import type { QueryClient } from "@tanstack/react-query";
import { apiQueryOptions } from "@/client/core/api/queries";
import { updateCachedCanvas } from "./canvases";

/** What is attached to the canvas, with the files that its chats produced. */
export function canvasAttachmentsQueryOptions(canvasId: string) {
  return apiQueryOptions("get", "/canvas/{canvas_id}/library", { params: { path: { canvas_id: canvasId } } });
}

export function removeCachedCanvasAttachment(
  queryClient: QueryClient,
  canvasId: string,
  attachmentId: string,
): void {
  updateCachedCanvas(queryClient, canvasId, (canvas) => ({
    ...canvas,
    attachments: canvas.attachments?.filter(({ id }) => id !== attachmentId),
  }));
}
