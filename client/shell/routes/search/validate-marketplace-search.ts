/*
 * Checks the marketplace's search, reusing the sort fields of the canvas list.
 */
import { canvasListSearchValues } from "@/client/library/canvases/search/canvas-list-search-values";
import type { MarketplaceSearch } from "@/client/marketplace/browse/marketplace-search";
import { filledText } from "@/shared/plain-values";
import { checked, knownValue, type RawSearch, SORT_DIRECTIONS } from "./search-rules";

/**
 * The marketplace adds "install_count" to those fields. With a direction of "up", sort_by
 * "install_count" still stays and just the direction is dropped.
 */
export function validateMarketplaceSearch(search: RawSearch): MarketplaceSearch {
  return checked<MarketplaceSearch>({
    query: filledText(search.query),
    sort_by: knownValue(search.sort_by, [...canvasListSearchValues.sort_by, "install_count"]),
    sort_direction: knownValue(search.sort_direction, SORT_DIRECTIONS),
    creator_id: filledText(search.creator_id),
  });
}
