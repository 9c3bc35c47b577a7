/*
 * Sends a new query for a saved view, then brings the caches and the address in line with the
 * server's answer. A failure shows a toast and changes neither.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { CanvasListQuery } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { savedViewToSearch } from "./saved-view-search";
import { refreshSavedCanvasListViews } from "./saved-views";

/** Keeps the list as it is now in a view that is open, in place of what the view held. */
export function useUpdateSavedView() {
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  const { mutate, isPending } = useApiMutation(
    "patch",
    "/users/me/saved-canvas-list-views/{saved_canvas_list_view_id}",
    {
      // Runs as the request starts; what it returns reaches onSuccess as its third argument,
      // navigate.
      onMutate: () => navigateFromHere(),
      onSuccess: ({ data: view }, _, navigate) => {
        // The cache is written before navigating, so that the new address is compared with the
        // updated view and not the old one.
        refreshSavedCanvasListViews(queryClient, view.id, view);
        void navigate({ to: "/canvases", search: savedViewToSearch(view), replace: true });
        showSuccessToast("View updated");
      },
      onError: (error) => showErrorToast(error),
    },
  );
  return {
    isPending,
    // The body holds the query alone; the name is not sent.
    update: (id: string, query: CanvasListQuery) =>
      mutate({ params: { path: { saved_canvas_list_view_id: id } }, body: { query } }),
  };
}
