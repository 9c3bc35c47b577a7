/*
 * Stands between the address and the page: it waits for the permission, sends away whoever lacks
 * it, and otherwise turns search parameters into props and callbacks into changed parameters.
 */
import { useSearch } from "@tanstack/react-router";
import { Redirect } from "@/client/core/navigation/redirect";
import { useChangeSearch } from "@/client/core/navigation/use-change-search";
import { useCanReviewMarketplace } from "@/client/things/publication/reviews/use-can-review-marketplace";
import { MarketplaceReviewsPage } from "./marketplace-reviews-page";
import type { MarketplaceReviewsSearch } from "./marketplace-reviews-search";

/** Lets admins alone review, and keeps what they look at in the address. */
export function MarketplaceReviewsRoute() {
  const canReview = useCanReviewMarketplace();
  const change = useChangeSearch<MarketplaceReviewsSearch>();
  const search: MarketplaceReviewsSearch = useSearch({ strict: false });
  // Undefined means that the answer isn't known yet. Redirecting now would send admins away as
  // well.
  if (canReview === undefined) return null;
  if (!canReview) return <Redirect to="/agents" replace />;
  // The default tab is kept out of the address: "pending" is written as undefined, and a missing
  // tab is read as "pending".
  return (
    <MarketplaceReviewsPage
      tab={search.tab ?? "pending"}
      publicationId={search.publication_id}
      onTabChange={(tab) => change({ tab: tab === "reviewed" ? tab : undefined })}
      onSelectPublication={(id) => change({ publication_id: id ?? undefined })}
    />
  );
}
