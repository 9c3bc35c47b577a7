import type { QueryClient } from "@tanstack/react-query";
import type { CanvasAttachment } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";
import { updateCachedCanvas } from "./canvases";

/** What is attached to the canvas, with the files that its chats produced. */
export function canvasAttachmentsQueryOptions(canvasId: string) {
  return apiQueryOptions("get", "/canvas/{canvas_id}/library", { params: { path: { canvas_id: canvasId } } });
}

/** Shows an attachment as the service answered it: in its old place, or as the last one if it is new. */
export function upsertCachedCanvasAttachment(
  queryClient: QueryClient,
  canvasId: string,
  attachment: CanvasAttachment,
): void {
  updateCachedCanvas(queryClient, canvasId, (canvas) => {
    const { attachments } = canvas;
    // Most lists leave them out.
    if (!attachments) return canvas;
    const isKnown = attachments.some(({ id }) => id === attachment.id);
    const next = isKnown
      ? attachments.map((known) => (known.id === attachment.id ? attachment : known))
      : [...attachments, attachment];
    return { ...canvas, attachments: next };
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
