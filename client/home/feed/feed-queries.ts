/*
 * Holds what the feed needs of the query cache: the options for loading it in pages, a refresh,
 * and the removal of a single item without asking the service.
 */
import { recordChange } from "@/client/core/api/cache-changes";
import { apiInfiniteQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { JUST_LOADED_MS } from "@/client/core/queries/canvases";

const PAGE_SIZE = 100;

export function feedQueryOptions(spaceKey: string | undefined) {
  // Without a space the key is left out of the query altogether, not sent as undefined.
  const query = { size: PAGE_SIZE, ...(spaceKey && { space_key: spaceKey }) };
  return { ...apiInfiniteQueryOptions("get", "/feed", { params: { query } }), staleTime: JUST_LOADED_MS };
}

export function refreshFeed(): Promise<void> {
  return appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/feed") });
}

/** Takes an item out of what is shown, as the service did before. */
export function dropFeedItem(id: string): void {
  const { answers, update } = recordChange(apiQueryKey("get", "/feed"), id, () => null);
  // An entry without data yet stays as it is: the updater returns undefined, and the cache then
  // writes nothing.
  appQueryClient.setQueriesData(answers, (answer) => answer && update(answer));
}
