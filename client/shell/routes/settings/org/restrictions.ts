import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { validateRestrictionsSearch } from "@/client/shell/routes/search/validate-restrictions-search";

export const orgRestrictionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/restrictions",
  validateSearch: validateRestrictionsSearch,
  staticData: { placeholder: "Restrictions" },
  component: PlaceholderPage,
});
