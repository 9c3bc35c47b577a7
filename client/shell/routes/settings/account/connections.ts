import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const accountConnectionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/connections",
  staticData: { placeholder: "Connections" },
  component: PlaceholderPage,
});
