import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgNetworkRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/network",
  staticData: { placeholder: "Network" },
  component: PlaceholderPage,
});
