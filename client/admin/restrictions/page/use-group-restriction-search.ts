/*
 * Holds the search text and the paged query that depends on it.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import { useApiInfiniteQuery } from "@/client/core/api/queries";

const PAGE_SIZE = 10;

export type GroupRestrictionSearch = ReturnType<typeof useGroupRestrictionSearch>;

/** The organisation's groups, page by page, narrowed by a search. */
export function useGroupRestrictionSearch() {
  const [searchText, setSearchQuery] = useState("");
  const searchQuery = searchText.trim();
  // An empty search adds no parameter. While a new search loads, the previous groups stay on
  // screen.
  const query = useApiInfiniteQuery(
    "get",
    "/groups",
    { params: { query: { size: PAGE_SIZE, ...(searchQuery && { query: searchQuery }) } } },
    { placeholderData: keepPreviousData },
  );
  return { query, searchQuery, setSearchQuery };
}
