/*
 * Reads the organization's researcher and offers a handler that installs one. An installation
 * sends the request, has the researcher and the canvases read anew, and then opens the
 * researcher's page if the answer names one. The flag and the handler share one condition, so a
 * call without the right sends nothing.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation, useApiQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";

/** The agent that gathers findings for the organization's wiki. */
export function useOrgWikiResearcher() {
  const { features } = useFeaturesConfig();
  // The hook stands first: behind the `&&` it would be skipped while the feature is off, and hooks
  // must run in each render.
  const canInstall = useIsOrgAdmin() && features.journal === true;
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  const { data, isLoading, isFetching } = useApiQuery("get", "/wiki/org-researcher", {});
  const { mutate, isPending } = useApiMutation("post", "/wiki/org-researcher", {
    onMutate: () => navigateFromHere(),
    onSuccess: async ({ data: { researcher } }, _, navigate) => {
      // Awaited, so `isInstalling` stays true until the queries on screen have been read again.
      await Promise.all([
        queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/wiki/org-researcher") }),
        queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") }),
      ]);
      if (researcher) await navigate({ to: "/agents/$agentId", params: { agentId: researcher.id } });
    },
  });
  return {
    canInstall,
    researcher: data?.data?.researcher ?? undefined,
    isCheckingInstallation: isLoading,
    isFetchingInstallation: isFetching,
    isInstalling: isPending,
    handleInstall: () => {
      if (canInstall) mutate({});
    },
  };
}
