import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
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
  const navigateFromHere = useNavigateFromHere();
  const { mutateAsync, isPending } = useApiMutation("post", "/blueprint_runs");

  /** Also one that is turned off. */
  const start = async () => {
    const { data } = await mutateAsync({ body: { blueprint_id: canvasId, override_disabled: true } });
    await queryClient.invalidateQueries({
      queryKey: apiQueryKey("get", "/canvas/", { params: { query: { folder_id: "all" } } }),
    });
    return data;
  };
  const tellOfRun = (runId: string) =>
    toastSuccess("Workflow run created successfully", {
      action: {
        label: "Go to run",
        onClick: () => void navigate({ to: "/m/$canvasId", params: { canvasId: runId } }),
      },
    });

  return {
    isStarting: isPending,
    async runNow(click?: Click) {
      if (isRepeated(click)) return;
      try {
        tellOfRun((await start()).canvas_id);
      } catch (error) {
        showErrorToast(error);
      }
    },
    /** Leads to the page on which the automation's runs are followed. Who has gone on elsewhere is only told. */
    async runAndFollow(click?: Click) {
      if (isRepeated(click)) return;
      try {
        const goToRuns = navigateFromHere();
        const run = await start();
        const hasGone = await goToRuns({ to: "/agents/$agentId", params: { agentId: canvasId } });
        if (!hasGone) tellOfRun(run.canvas_id);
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
