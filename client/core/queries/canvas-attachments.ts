import type { QueryClient } from "@tanstack/react-query";
import type { CanvasAttachment } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";
import { updateCachedCanvas } from "./canvases";

/** What is attached to the canvas, with the files that its chats produced. */
export function canvasAttachmentsQueryOptions(canvasId: string) {
  return apiQueryOptions("get", "/canvas/{canvas_id}/library", { params: { path: { canvas_id: canvasId } } });
}

export function addCachedCanvasAttachment(
  queryClient: QueryClient,
  canvasId: string,
  attachment: CanvasAttachment,
): void {
  updateCachedCanvas(queryClient, canvasId, (canvas) => {
    const { attachments } = canvas;
    // Most lists leave them out.
    if (!attachments || attachments.some(({ id }) => id === attachment.id)) return canvas;
    return { ...canvas, attachments: [...attachments, attachment] };
  });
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
