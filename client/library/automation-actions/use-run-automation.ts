import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { type Click, useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { toastSuccess } from "@/client/kit/feedback/toasts";

/** Starts an automation, whatever else would set it going. */
export function useRunAutomation(canvasId: string) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const navigateFromHere = useNavigateFromHere();
  const { mutateAsync } = useApiMutation("post", "/blueprint_runs");
  const { isRunning, run } = useOneAtATime();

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
    isStarting: isRunning,
    runNow: (click?: Click) => run(async () => tellOfRun((await start()).canvas_id), click),
    /** Leads to the page on which the automation's runs are followed. Who has gone on elsewhere is only told. */
    runAndFollow: (click?: Click) =>
      run(async () => {
        const goToRuns = navigateFromHere();
        const { canvas_id: runId } = await start();
        const hasGone = await goToRuns({ to: "/agents/$agentId", params: { agentId: canvasId } });
        if (!hasGone) tellOfRun(runId);
      }, click),
    /** From one of its runs. An automation that is turned off stays so. */
    runAgain: () =>
      run(async () => {
        const { data } = await mutateAsync({ body: { blueprint_id: canvasId } });
        await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
        tellOfRun(data.canvas_id);
      }),
  };
}
