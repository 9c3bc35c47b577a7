import type { AgentsSearch } from "@/client/automations/shared/agents-search";
import type { ApiParameters } from "@/client/core/api/operations";
import { apiInfiniteQueryOptions } from "@/client/core/api/queries";
import type { SortOption } from "@/client/kit/table/sort-options";

const PAGE_SIZE = 50;

/** The address of the Marketplace: all that decides what it shows. */
export type MarketplaceSearch = Pick<AgentsSearch, "query" | "sort_by" | "sort_direction" | "creator_id">;

const LAST_UPDATED = {
  id: "updated",
  label: "Last updated",
  sort_by: "updated_at",
  sort_direction: "desc",
} as const;

export const marketplaceSortOptions = [
  { id: "most-used", label: "Most used", sort_by: "install_count", sort_direction: "desc" },
  LAST_UPDATED,
  { id: "newest", label: "Newest first", sort_by: "created_at", sort_direction: "desc" },
  { id: "name-asc", label: "Name A-Z", sort_by: "title", sort_direction: "asc" },
] as const satisfies readonly SortOption[];

type MarketplaceSortOption = (typeof marketplaceSortOptions)[number];

/** Stands for every order that the menu doesn't offer. */
export const DEFAULT_SORT: MarketplaceSortOption = LAST_UPDATED;

/** What the address says of an order. Nothing for the Marketplace's own, which a search replaces by the best match. */
export function sortSearch(option: MarketplaceSortOption, query: string | undefined): MarketplaceSearch {
  if (option.id === DEFAULT_SORT.id && !query) return { sort_by: undefined, sort_direction: undefined };
  return { sort_by: option.sort_by, sort_direction: option.sort_direction };
}

/** The pages of the list that an address asks for. */
export function marketplaceQueryOptions(search: MarketplaceSearch) {
  return apiInfiniteQueryOptions("get", "/canvas/", { params: { query: marketplaceRequest(search) } });
}

function marketplaceRequest({ query, sort_by, sort_direction, creator_id }: MarketplaceSearch) {
  return {
    view: "all",
    canvas_type: ["agent_template"],
    active_marketplace_listings_only: true,
    fields: ["install_stats"],
    folder_id: "all",
    size: PAGE_SIZE,
    sort_by: sort_by ?? (query ? "relevance" : "updated_at"),
    sort_direction: sort_direction ?? (query ? "asc" : "desc"),
    query: query || undefined,
    creator_id,
  } satisfies NonNullable<ApiParameters<"get", "/canvas/">["params"]>["query"];
}
