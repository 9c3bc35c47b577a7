/*
 * Serves the marketplace reviews inside the signed-in layout. The fixed path wins over
 * `/agents/$agentId`, because the router ranks literal segments above parameters, so
 * "marketplace-reviews" isn't taken for an id.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateMarketplaceReviewsSearch } from "@/client/shell/routes/search/validate-marketplace-reviews-search";

export const marketplaceReviewsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/marketplace-reviews",
  validateSearch: validateMarketplaceReviewsSearch,
  component: lazyPage(
    () => import("@/client/marketplace/reviews/marketplace-reviews-route"),
    "MarketplaceReviewsRoute",
  ),
});
