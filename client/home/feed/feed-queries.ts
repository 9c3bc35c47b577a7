import { apiInfiniteQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

const PAGE_SIZE = 100;

export function feedQueryOptions(spaceKey: string | undefined) {
  return apiInfiniteQueryOptions("get", "/feed", {
    params: { query: { size: PAGE_SIZE, ...(spaceKey && { space_key: spaceKey }) } },
  });
}

export function refreshFeed(): Promise<void> {
  return appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/feed") });
}
