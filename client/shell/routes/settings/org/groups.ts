import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgGroupsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/groups",
  staticData: { placeholder: "Groups" },
  component: PlaceholderPage,
});
