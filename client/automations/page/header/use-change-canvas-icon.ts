/*
 * Saves a canvas's new icon and keeps the cached copies in step: a guess is written to them when
 * the request starts, and the server's answer is synced into them afterwards.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { Canvas, CanvasUpdate } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";

/**
 * Both fields are required, so each change also says what becomes of the other kind of icon.
 */
type IconChange = Required<Pick<CanvasUpdate, "icon" | "icon_file_id">>;

/** Gives a canvas another icon. One of ours or an emoji shows at once; a picture's address comes with the answer. */
export function useChangeCanvasIcon(canvas: Canvas): (change: IconChange) => Promise<void> {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/canvas/{canvas_id}", {
    showAtOnce: ({ params, body }) => {
      if (body?.icon_file_id) return [];
      const update = <Item extends Canvas>(record: Item): Item => ({
        ...record,
        icon: body?.icon ?? null,
        icon_url: null,
      });
      // The single record and the lists are cached under separate keys, and both need the change.
      return [
        recordChange(apiQueryKey("get", "/canvas/{canvas_id}"), params.path.canvas_id, update),
        recordChange(apiQueryKey("get", "/canvas/"), params.path.canvas_id, update),
      ];
    },
  });
  return async (change) => {
    // If this rejects, the sync is skipped and the caller handles the error.
    const { data } = await mutateAsync({ params: { path: { canvas_id: canvas.id } }, body: change });
    syncCanvasCaches(queryClient, canvas, data);
  };
}
