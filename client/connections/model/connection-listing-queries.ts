import type { QueryFilters } from "@tanstack/react-query";

const PATHS: readonly unknown[] = ["/connections", "/connections/{slug}"];

/** All cached answers that list a user's connectors. Whoever changes a connection reads them again. */
export const connectionListingQueries = {
  predicate: ({ queryKey: [method, path] }) => method === "get" && PATHS.includes(path),
} satisfies QueryFilters;
