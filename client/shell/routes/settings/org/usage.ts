import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgUsageRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/usage",
  staticData: { placeholder: "Usage" },
  component: PlaceholderPage,
});
