import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";

/** What a button hears of a click: the how many-th of a row it is. */
type Click = Pick<MouseEvent, "detail">;

/** Whoever clicks twice wants no second run. The first click's may have begun already, which frees the button. */
const isRepeated = (click?: Click) => click !== undefined && click.detail > 1;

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
    async runNow(click?: Click) {
      if (isRepeated(click)) return;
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
    async runAndFollow(click?: Click) {
      if (isRepeated(click)) return;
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
