import type { QueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { CanvasChange } from "./canvas-lists";
import { syncManyCanvases } from "./sync-canvas-caches";

/**
 * Changes many canvases at once and waits for all of them. What succeeded shows everywhere in the window; each failure
 * is told by itself.
 * @param change Answers the changed canvas, or nothing when it is gone.
 * @returns Those that were changed.
 */
export async function changeCanvases<Item extends NonNullable<CanvasChange["before"]>>(
  queryClient: QueryClient,
  canvases: readonly Item[],
  change: (canvas: Item) => Promise<Canvas | undefined>,
): Promise<Item[]> {
  const results = await Promise.allSettled(canvases.map(change));
  const changes = canvases.flatMap((before, index) => {
    const result = results[index];
    return result?.status === "fulfilled" ? [{ before, after: result.value }] : [];
  });
  syncManyCanvases(queryClient, changes);
  for (const result of results) if (result.status === "rejected") showErrorToast(result.reason);
  return changes.map(({ before }) => before);
}
