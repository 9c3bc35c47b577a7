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
  const { mutateAsync, isPending } = useApiMutation("post", "/blueprint_runs");

  /** Also one that is turned off. */
  const start = async () => {
    const { data } = await mutateAsync({ body: { blueprint_id: canvasId, override_disabled: true } });
    await queryClient.invalidateQueries({
      queryKey: apiQueryKey("get", "/canvas/", { params: { query: { folder_id: "all" } } }),
    });
    return data;
  };

  return {
    isStarting: isPending,
    async runNow() {
      try {
        const data = await start();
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
    /** Leads to the page on which the automation's runs are followed. */
    async runAndFollow() {
      try {
        await start();
        await navigate({ to: "/agents/$agentId", params: { agentId: canvasId } });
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
