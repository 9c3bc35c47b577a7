/*
 * Sends an admin's request to disable one automation and, once it has succeeded, marks the cached
 * usage that depends on it as out of date.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Stops somebody's automation as an admin. What shows its state or its credits is read again. */
export function useTurnOffAutomation(canvasId: string): (reason: string) => void {
  const cache = useQueryClient();
  const { mutate } = useApiMutation("post", "/canvas/{canvas_id}/admin_update", {
    onSuccess() {
      // No member or blueprint is given, as the hook knows only the canvas.
      void cache.invalidateQueries({ queryKey: apiQueryKey("get", "/usage/by-user/{user_id}/breakdown") });
      void cache.invalidateQueries({ queryKey: apiQueryKey("get", "/usage/by-blueprint/{blueprint_id}") });
    },
    onError: () => showErrorToast("Failed to turn off automation"),
  });
  // A reason of spaces only is sent as null, not as an empty text.
  return (reason) =>
    mutate({
      params: { path: { canvas_id: canvasId } },
      body: { enabled: false, reason: reason.trim() || null },
    });
}
