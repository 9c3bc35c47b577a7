import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import type { CanvasListQuery } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { savedViewToSearch } from "./saved-view-search";
import { refreshSavedCanvasListViews } from "./saved-views";

/** Keeps the list as it is now in a view that is open, in place of what the view held. */
export function useUpdateSavedView() {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const { mutate, isPending } = useApiMutation(
    "patch",
    "/users/me/saved-canvas-list-views/{saved_canvas_list_view_id}",
    {
      onSuccess: ({ data: view }) => {
        refreshSavedCanvasListViews(queryClient, view.id, view);
        void navigate({ to: "/canvases", search: savedViewToSearch(view), replace: true });
        showSuccessToast("View updated");
      },
      onError: (error) => showErrorToast(error),
    },
  );
  return {
    isPending,
    update: (id: string, query: CanvasListQuery) =>
      mutate({ params: { path: { saved_canvas_list_view_id: id } }, body: { query } }),
  };
}
