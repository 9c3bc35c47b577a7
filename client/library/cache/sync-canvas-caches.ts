import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import type { ApiAnswer } from "@/client/core/api/operations";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasQueryOptions, updateCachedCanvas } from "@/client/core/queries/canvases";
import type { PinnedItems } from "@/client/library/pins/pinned-items";

type CanvasList = ApiAnswer<"get", "/canvas/">;
type CanvasPages = InfiniteData<CanvasList>;

const LISTS = apiQueryKey("get", "/canvas/");
const PINNED_ITEMS = apiQueryKey("get", "/users/me/pinned-items");

/** The canvas before a change; a new one has none. */
type Before = Pick<Canvas, "id" | "folder_id" | "share_audience"> | undefined;

/** Shows a change of a canvas wherever the window shows that canvas. One that is gone has no record after it. */
export function syncCanvasCaches(queryClient: QueryClient, before: Before, after: Canvas | undefined): void {
  if (after) syncChanged(queryClient, before, after);
  else if (before) removeEverywhere(queryClient, before.id);
}

function syncChanged(queryClient: QueryClient, before: Before, after: Canvas): void {
  queryClient.setQueryData(canvasQueryOptions(after.id).queryKey, (answer) => ({ ...answer, data: after }));
  updateCachedCanvas(queryClient, after.id, (canvas) => ({ ...canvas, ...listed(after) }));
  syncPinnedCanvas(queryClient, after.id, after);
  // Only the service knows which lists a canvas enters or leaves.
  const mayMove =
    !before || before.folder_id !== after.folder_id || before.share_audience !== after.share_audience;
  if (mayMove) void queryClient.invalidateQueries({ queryKey: LISTS });
}

function removeEverywhere(queryClient: QueryClient, id: string): void {
  const without = (list: CanvasList): CanvasList => ({
    ...list,
    data: list.data.filter((canvas) => canvas.id !== id),
  });
  queryClient.removeQueries({ queryKey: canvasQueryOptions(id).queryKey });
  queryClient.setQueriesData({ queryKey: LISTS }, (answer?: CanvasList | CanvasPages) => {
    if (!answer) return undefined;
    return "pages" in answer ? { ...answer, pages: answer.pages.map(without) } : without(answer);
  });
  syncPinnedCanvas(queryClient, id, undefined);
}

/** Keeps the pinned items in step with a canvas, or drops it from them when it is gone. */
export function syncPinnedCanvas(queryClient: QueryClient, id: string, after: Canvas | undefined): void {
  queryClient.setQueriesData({ queryKey: PINNED_ITEMS }, (answer?: PinnedItems) => {
    const isPin = (pin: PinnedItems["data"][number]) => pin.item_type === "canvas" && pin.item_id === id;
    if (!answer?.data.some(isPin)) return undefined;
    if (!after) return { ...answer, data: answer.data.filter((pin) => !isPin(pin)) };
    const data = answer.data.map((pin) =>
      isPin(pin) && pin.item !== "inaccessible" ? { ...pin, item: { ...pin.item, ...listed(after) } } : pin,
    );
    return { ...answer, data };
  });
}

/** What lists show of a canvas and its settings can change. */
function listed({ title, icon, icon_url, folder, folder_id }: Canvas): Partial<Canvas> {
  return { title, icon, icon_url, folder, folder_id };
}
