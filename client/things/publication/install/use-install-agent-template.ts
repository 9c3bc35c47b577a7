import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { type NavigateFromHere, useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { type Click, useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";

/** Makes somebody's own automation from a template, and opens it. */
export function useInstallAgentTemplate(onInstalled?: () => void) {
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  const { isRunning, run } = useOneAtATime();
  const { mutateAsync } = useApiMutation("post", "/agent_templates/{canvas_id}/install", {
    onSuccess() {
      // Lists that fail to load again don't undo the install: told as its failure, people would install it twice.
      queryClient
        .invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") }, { throwOnError: true })
        .catch((error: unknown) =>
          appBridge.logger.warn("Failed to refresh the lists after an install", { error }),
        );
      showSuccessToast("Automation installed", {
        description: "Customize its name, icon, triggers, and sharing.",
      });
    },
  });
  const open = (id: string, navigate: NavigateFromHere) => {
    onInstalled?.();
    void navigate({ to: "/a/$workflowId", params: { workflowId: id } });
  };
  return {
    installAgentTemplate: (templateId: string, click: Click) =>
      run(() => {
        const navigate = navigateFromHere();
        return mutateAsync(
          { params: { path: { canvas_id: templateId } } },
          // Not called for who has gone on to something else by then: they stay there.
          { onSuccess: ({ data }) => open(data.id, navigate) },
        );
      }, click),
    isInstalling: isRunning,
  };
}
