/*
 * Serves the marketplace inside the signed-in layout, with its search validated and its code
 * loaded on demand. Being literal, the path is preferred to `/agents/$agentId`.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateMarketplaceSearch } from "@/client/shell/routes/search/validate-marketplace-search";

export const marketplaceRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/marketplace",
  validateSearch: validateMarketplaceSearch,
  component: lazyPage(() => import("@/client/marketplace/browse/marketplace-route"), "MarketplaceRoute"),
});
