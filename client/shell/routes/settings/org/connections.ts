import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgConnectionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/connections",
  staticData: { placeholder: "Connections" },
  component: PlaceholderPage,
});
