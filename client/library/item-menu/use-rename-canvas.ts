/*
 * Returns a function that renames a canvas. The new title is first written into the cached single
 * record and the cached lists, then sent, and the service's answer is finally spread over the
 * caches.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";

/** Gives a canvas another title, which shows at once wherever the canvas does. A failure is the caller's to tell. */
export function useRenameCanvas(canvas: Canvas): (title: string) => Promise<void> {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/canvas/{canvas_id}", {
    // Both the record and its entry in the lists change, or a page and a list would show different
    // titles meanwhile. `??` lets an empty title through; the old one stays just when none was
    // sent.
    showAtOnce: ({ params, body }) => [
      recordChange(apiQueryKey("get", "/canvas/{canvas_id}"), params.path.canvas_id, (record) => ({
        ...record,
        title: body?.title ?? record.title,
      })),
      recordChange(apiQueryKey("get", "/canvas/"), params.path.canvas_id, (record) => ({
        ...record,
        title: body?.title ?? record.title,
      })),
    ],
  });
  return async (title) => {
    const { data } = await mutateAsync({ params: { path: { canvas_id: canvas.id } }, body: { title } });
    syncCanvasCaches(queryClient, canvas, data);
  };
}
