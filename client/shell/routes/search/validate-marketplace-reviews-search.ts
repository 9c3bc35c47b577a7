/*
 * Reads which publication and tab the reviews page should open. A tab other than "reviewed"
 * becomes undefined, which leaves the choice to the page.
 */
import type { MarketplaceReviewsSearch } from "@/client/marketplace/reviews/marketplace-reviews-search";
import { filledText } from "@/shared/plain-values";
import { checked, knownValue, type RawSearch } from "./search-rules";

export function validateMarketplaceReviewsSearch(search: RawSearch): MarketplaceReviewsSearch {
  return checked<MarketplaceReviewsSearch>({
    publication_id: filledText(search.publication_id),
    tab: knownValue(search.tab, ["reviewed"]),
  });
}
