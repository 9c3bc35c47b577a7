import { Navigate, useNavigate, useSearch } from "@tanstack/react-router";
import { useCanReviewMarketplace } from "@/client/things/publication/reviews/use-can-review-marketplace";
import { MarketplaceReviewsPage } from "./marketplace-reviews-page";
import type { MarketplaceReviewsSearch } from "./marketplace-reviews-search";

/** Lets admins alone review, and keeps what they look at in the address. */
export function MarketplaceReviewsRoute() {
  const canReview = useCanReviewMarketplace();
  const navigate = useNavigate();
  const search: MarketplaceReviewsSearch = useSearch({ strict: false });
  if (canReview === undefined) return null;
  if (!canReview) return <Navigate to="/agents" replace />;
  const change = (changes: { [Name in keyof MarketplaceReviewsSearch]: string | undefined }) =>
    void navigate({
      to: ".",
      search: ((current: MarketplaceReviewsSearch) => ({ ...current, ...changes })) as never,
      replace: true,
    });
  return (
    <MarketplaceReviewsPage
      tab={search.tab ?? "pending"}
      publicationId={search.publication_id}
      onTabChange={(tab) => change({ tab: tab === "reviewed" ? tab : undefined })}
      onSelectPublication={(id) => change({ publication_id: id ?? undefined })}
    />
  );
}
