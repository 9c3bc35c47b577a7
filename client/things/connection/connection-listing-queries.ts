import type { QueryFilters } from "@tanstack/react-query";
import { apiQueryKey } from "@/client/core/api/query-keys";

const PATHS: readonly unknown[] = ["/connections", "/connections/{slug}"];

/** All cached answers that list a user's connectors. Whoever changes a connection reads them again. */
export const connectionListingQueries = {
  predicate: ({ queryKey: [method, path] }) => method === "get" && PATHS.includes(path),
} satisfies QueryFilters;

/** What the user shares with others. A share ends with its connection, or when everyone has that anyway. */
export const ownedSharesQueries = {
  queryKey: apiQueryKey("get", "/connection_shares/owned"),
} satisfies QueryFilters;
