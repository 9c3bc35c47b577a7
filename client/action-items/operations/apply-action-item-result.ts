/*
 * Swaps one answered item into both places where a canvas is cached: the canvas itself and its
 * separate list of items. Both go through the same replacement by id, so an item that a cache
 * doesn't hold is not added to it.
 */
import type { QueryClient } from "@tanstack/react-query";
import type { ActionItem } from "@/api/types";
import { canvasActionItemsQueryOptions } from "@/client/core/queries/action-items";
import { updateCachedCanvas } from "@/client/core/queries/canvases";

/** Shows what has become of a proposed change wherever its canvas is cached. */
export function applyActionItemResult(queryClient: QueryClient, canvasId: string, item: ActionItem): void {
  const replace = (items: readonly ActionItem[]) => items.map((each) => (each.id === item.id ? item : each));
  updateCachedCanvas(queryClient, canvasId, (canvas) =>
    canvas.action_items ? { ...canvas, action_items: replace(canvas.action_items) } : canvas,
  );
  // With no list cached the updater gives undefined, which leaves the cache as it is.
  queryClient.setQueryData(
    canvasActionItemsQueryOptions(canvasId).queryKey,
    (answer) => answer && { ...answer, data: { action_items: replace(answer.data.action_items) } },
  );
}
