import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";

/** Starts an automation, whatever else would set it going. */
export function useRunAutomation(canvasId: string) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const { mutateAsync } = useApiMutation("post", "/blueprint_runs");

  return {
    /** Also one that is turned off. */
    async runNow() {
      try {
        const body = { blueprint_id: canvasId, override_disabled: true };
        const { data } = await mutateAsync({ body });
        await queryClient.invalidateQueries({
          queryKey: apiQueryKey("get", "/canvas/", { params: { query: { folder_id: "all" } } }),
        });
        toastSuccess("Workflow run created successfully", {
          action: {
            label: "Go to run",
            onClick: () => void navigate({ to: "/m/$canvasId", params: { canvasId: data.canvas_id } }),
          },
        });
      } catch (error) {
        showErrorToast(error);
      }
    },
    async runAgain() {
      try {
        await mutateAsync({ body: { blueprint_id: canvasId } });
        await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
      } catch (error) {
        showErrorToast(error);
      }
    },
  };
}
