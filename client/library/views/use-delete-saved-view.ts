/*
 * Returns a function that asks for confirmation and then deletes the view. After the request
 * succeeds, the address lets go of the view if it is open, and then the caches are cleared of it.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "@tanstack/react-router";
import type { SavedCanvasListView } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import type { CanvasListSearch } from "@/client/library/canvases/search/canvas-list-search";
import { refreshSavedCanvasListViews } from "./saved-views";

/** Deletes a view after asking. The list that it showed stays as it is. */
export function useDeleteSavedView({ id, name }: SavedCanvasListView): () => void {
  const queryClient = useQueryClient();
  const router = useRouter();
  const { showDestructiveAlert } = useAlert();
  const { mutateAsync } = useApiMutation(
    "delete",
    "/users/me/saved-canvas-list-views/{saved_canvas_list_view_id}",
  );

  const deleteView = async () => {
    try {
      await mutateAsync({ params: { path: { saved_canvas_list_view_id: id } } });
    } catch (error) {
      showErrorToast(error);
      // The question stays open for another try.
      throw error;
    }
    // Read from the router after the request and not during rendering, so it reflects where the
    // user is by now.
    if (router.state.location.search.saved_view_id === id) {
      await router.navigate({
        to: "/canvases",
        // Drops the view's id and keeps the other filters.
        search: (current) => ({ ...(current as CanvasListSearch), saved_view_id: undefined }),
        replace: true,
      });
    }
    // Follows the awaited navigation, because a list that still named this id would have its query
    // enabled and could ask the server for the deleted view.
    refreshSavedCanvasListViews(queryClient, id, undefined);
    showSuccessToast("View deleted");
  };
  return () =>
    void showDestructiveAlert(`Delete ${name}?`, {
      description: "This action cannot be undone.",
      onConfirm: deleteView,
    });
}
