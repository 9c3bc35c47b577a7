/*
 * Reads whether the organization has a maintainer and offers a handler that creates one. A
 * creation sends the request, has the affected queries read anew, and then opens the wiki's index
 * page.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useApiMutation, useApiQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";

/** The agent that keeps the organization's wiki. Creating it makes the wiki, if there is none yet. */
export function useOrgWikiMaintainer() {
  const isAdmin = useIsOrgAdmin();
  const hasJournalFeature = useFeaturesConfig().features.journal === true;
  const canCreateOrgWiki = isAdmin && hasJournalFeature;
  const queryClient = useQueryClient();
  const navigateFromHere = useNavigateFromHere();
  const { data, isLoading, isFetching } = useApiQuery("get", "/wiki/org-maintainer", {});
  const { mutate, isPending } = useApiMutation("post", "/wiki/org-maintainer", {
    // What this returns reaches `onSuccess` as its third argument, so the function that navigates
    // is obtained when the request starts, not when it ends.
    onMutate: () => navigateFromHere(),
    onSuccess: async ({ data: { index_wiki: page } }, _, navigate) => {
      await Promise.all([
        queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/wiki/org-maintainer") }),
        queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/wiki/installations") }),
        queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") }),
      ]);
      // Without an index page in the answer, people stay where they are.
      if (page) await navigate({ to: "/m/$canvasId", params: { canvasId: page.id } });
    },
  });
  // `data` is undefined until an answer has come, and `data.data` is null when the answer is that
  // there is no maintainer. The strict comparison with null keeps the two apart.
  return {
    isAdmin,
    hasJournalFeature,
    canCreateOrgWiki,
    maintainer: data?.data?.maintainer ?? undefined,
    hasOrgWikiMaintainer: Boolean(data?.data),
    /** Also false while nobody knows. */
    isOrgWikiMaintainerMissing: data?.data === null,
    isCheckingInstallation: isLoading,
    isFetchingInstallation: isFetching,
    isCreating: isPending,
    // Does nothing, without a message, for those who may not create one.
    handleCreateOrgWiki: () => {
      if (canCreateOrgWiki) mutate({});
    },
  };
}
