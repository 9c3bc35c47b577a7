import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { setCachedPromptBlueprint } from "@/client/library/cache/automation-caches";

/** Saves whom an automation runs as; null for whoever starts it. Tells whether the service has taken it. */
export function useSaveRunAs(canvasId: string): (userId: string | null) => Promise<boolean> {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/blueprints/{blueprint_id}");
  return async (userId) => {
    try {
      const { data } = await mutateAsync({
        params: { path: { blueprint_id: canvasId } },
        body: { type: "agent", run_as_user_id: userId },
      });
      setCachedPromptBlueprint(queryClient, canvasId, data);
    } catch (error) {
      showErrorToast(error, "Failed to update run-as user");
      return false;
    }
    // What the automation may do at most depends on whom it runs as.
    void queryClient.invalidateQueries({
      queryKey: apiQueryKey("get", "/canvas/{canvas_id}/effective_restriction_policy", {
        params: { path: { canvas_id: canvasId } },
      }),
    });
    return true;
  };
}
