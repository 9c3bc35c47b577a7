/*
 * Returns a function that deletes one version of the given canvas by its id. The cached history is
 * changed only after the service has answered, and a toast tells how it ended.
 */
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";

/** Deletes a version for good. It leaves the list once the service has done so. */
export function useDeleteVersion(canvasId: string): (historyId: string) => void {
  const { mutate } = useApiMutation("delete", "/canvas/{canvas_id}/history/{history_id}", {
    // Without an answer the list of changes is empty, so the row stays; with one, the record under
    // the deleted id is replaced by null.
    showAtOnce: ({ params }, answer) =>
      answer
        ? [
            recordChange(
              apiQueryKey("get", "/canvas/{canvas_id}/history", {
                params: { path: { canvas_id: params.path.canvas_id } },
              }),
              params.path.history_id,
              () => null,
            ),
          ]
        : [],
    onSuccess: () => showSuccessToast("Version deleted"),
    onError: () => showErrorToast("Failed to delete version"),
  });
  return (historyId) => mutate({ params: { path: { canvas_id: canvasId, history_id: historyId } } });
}
