import { useParams } from "@tanstack/react-router";
import { useApiQuery } from "@/client/core/api/queries";
import { useFeaturesConfig } from "@/client/core/features/features-store";

/** The wiki that the address names, among those of the organization. Without a key it is the default one. */
export function useWikiInstallation() {
  const { wikiKey } = useParams({ strict: false });
  const { features } = useFeaturesConfig();
  const list = useApiQuery(
    "get",
    "/wiki/installations",
    {},
    { enabled: wikiKey !== undefined || features.multiple_wikis === true },
  );
  const wikis = list.data?.data ?? [];
  const wiki = wikis.find((one) => (wikiKey === undefined ? one.is_default : one.key === wikiKey));
  const isMissing = wikiKey !== undefined && !wiki;
  return {
    wikiKey,
    wikis,
    wiki,
    /** The wiki unless it is the default one, whose agents and pages go without a key. */
    extraWiki: wiki?.is_default ? undefined : wiki,
    isWikiResolved: !isMissing,
    isWikiPending: isMissing && list.isPending,
    wikiError: isMissing ? list.error : null,
    isUnknownWiki: isMissing && list.isSuccess,
    refetchWikis: list.refetch,
  };
}
