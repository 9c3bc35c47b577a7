import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgRestrictionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/restrictions",
  staticData: { placeholder: "Restrictions" },
  component: PlaceholderPage,
});
