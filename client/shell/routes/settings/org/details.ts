import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgDetailsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/details",
  staticData: { placeholder: "Details" },
  component: PlaceholderPage,
});
