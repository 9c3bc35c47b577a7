import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const marketplaceReviewsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/marketplace-reviews",
  staticData: { placeholder: "Marketplace reviews" },
  component: PlaceholderPage,
});
