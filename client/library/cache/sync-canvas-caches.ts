import { notifyManager, type QueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import type { PinnedItems } from "@/client/library/pins/pinned-items";
import { type CanvasChange, canvasListQuery, listForm, syncCanvasListPages } from "./canvas-lists";

const PINNED_ITEMS = apiQueryKey("get", "/users/me/pinned-items");

/** Shows a change of a canvas wherever the window shows that canvas. */
export function syncCanvasCaches(
  queryClient: QueryClient,
  before: CanvasChange["before"],
  after: CanvasChange["after"],
): void {
  syncManyCanvases(queryClient, [{ before, after }]);
}

/** The same for many canvases changed together: what has to be read again is read once. */
export function syncManyCanvases(queryClient: QueryClient, changes: readonly CanvasChange[]): void {
  notifyManager.batch(() => {
    for (const { before, after } of changes) {
      const id = after?.id ?? before?.id;
      if (!id) continue;
      const { queryKey } = canvasQueryOptions(id);
      if (after) queryClient.setQueryData(queryKey, (answer) => ({ ...answer, data: after }));
      else queryClient.removeQueries({ queryKey });
      syncPinnedCanvas(queryClient, id, after);
    }
    syncCanvasListPages(queryClient, changes);
    invalidateOnActionItemsChange(queryClient, changes);
  });
}

/** Proposed changes also show on the canvases that they are about, and on those that automations are attached to. */
export function invalidateOnActionItemsChange(
  queryClient: QueryClient,
  changes: readonly CanvasChange[],
): void {
  const itemsOf = (canvas: CanvasChange["before"]) => JSON.stringify(canvas?.action_items ?? []);
  if (changes.every(({ before, after }) => itemsOf(before) === itemsOf(after))) return;
  void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/{canvas_id}") });
  void queryClient.invalidateQueries({
    queryKey: apiQueryKey("get", "/canvas/"),
    predicate: ({ queryKey }) => canvasListQuery(queryKey)?.fields?.includes("attached_agent_state") === true,
  });
  void queryClient.invalidateQueries({ queryKey: PINNED_ITEMS });
}

/** Keeps the pinned items in step with a canvas, or drops it from them when it is gone. */
export function syncPinnedCanvas(queryClient: QueryClient, id: string, after: Canvas | undefined): void {
  queryClient.setQueriesData({ queryKey: PINNED_ITEMS }, (answer?: PinnedItems) => {
    const isPin = (pin: PinnedItems["data"][number]) => pin.item_type === "canvas" && pin.item_id === id;
    if (!answer?.data.some(isPin)) return undefined;
    if (!after) return { ...answer, data: answer.data.filter((pin) => !isPin(pin)) };
    const { title, icon, icon_url, folder, folder_id } = listForm(after);
    const data = answer.data.map((pin) =>
      isPin(pin) && pin.item !== "inaccessible"
        ? { ...pin, item: { ...pin.item, title, icon, icon_url, folder, folder_id } }
        : pin,
    );
    return { ...answer, data };
  });
}
