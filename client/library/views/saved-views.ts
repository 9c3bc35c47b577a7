import type { QueryClient } from "@tanstack/react-query";
import type { SavedCanvasListView } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

const PATH = "/users/me/saved-canvas-list-views";
/** Nobody keeps more views than they can find again; one answer holds them all. */
const LIST_SIZE = 100;

/** The user's views of the list of canvases, in the order in which they were saved. */
export const savedViewsQueryOptions = apiQueryOptions("get", PATH, {
  params: { query: { size: LIST_SIZE } },
});

export function savedViewQueryOptions(id: string) {
  return apiQueryOptions("get", `${PATH}/{saved_canvas_list_view_id}`, {
    params: { path: { saved_canvas_list_view_id: id } },
  });
}

/**
 * Shows a saved change of a view wherever it stands: by itself, among the others and in the sidebar.
 * @param view Missing when it was deleted.
 */
export function refreshSavedCanvasListViews(
  queryClient: QueryClient,
  id: string,
  view: SavedCanvasListView | undefined,
): void {
  const { queryKey } = savedViewQueryOptions(id);
  if (view) queryClient.setQueryData(queryKey, { data: view });
  else queryClient.removeQueries({ queryKey });
  queryClient.setQueryData(savedViewsQueryOptions.queryKey, (list) => {
    if (!list) return undefined;
    const isKnown = list.data.some((each) => each.id === id);
    if (view && !isKnown) return { data: [...list.data, view] };
    return { data: list.data.flatMap((each) => (each.id === id ? (view ?? []) : each)) };
  });
  void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", PATH) });
  void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/users/me/pinned-items") });
}
