import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const marketplaceRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/marketplace",
  staticData: { placeholder: "Marketplace" },
  component: PlaceholderPage,
});
