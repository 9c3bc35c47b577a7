/*
 * Reads the connector settings in pages for a search that the caller holds, and marks them stale
 * on request. The previous result stays as a placeholder while a new search loads, so the list
 * doesn't go blank in between.
 */
import { keepPreviousData, type QueryClient } from "@tanstack/react-query";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { connectionListingQueries } from "@/client/things/connection/connection-listing-queries";
import {
  type ConnectorSettingsSearch,
  connectorSettingsFilterOf,
  connectorSettingsFilters,
} from "./connector-settings-search";

const PAGE_SIZE = 100;

/** What the organisation has decided about each connector that is searched for. */
export function useConnectorSettings(search: ConnectorSettingsSearch) {
  const { query, categories } = search;
  // The filter brings its own request fields, which are spread last and so win over a field of the
  // same name.
  const { request } = connectorSettingsFilters[connectorSettingsFilterOf(search)];
  return useApiInfiniteQuery(
    "get",
    "/organization/user_connections",
    { params: { query: { first: PAGE_SIZE, query, categories, ...request } } },
    { placeholderData: keepPreviousData },
  );
}

/** Reads the settings again, and what people are offered by them. */
export async function invalidateConnectorSettings(cache: QueryClient): Promise<void> {
  // Both invalidations start at once, and the promise waits for the two of them.
  await Promise.all([
    cache.invalidateQueries({ queryKey: apiQueryKey("get", "/organization/user_connections") }),
    cache.invalidateQueries(connectionListingQueries),
  ]);
}
