import { createRoute } from "@tanstack/react-router";
import { administrationRoute } from "@/client/shell/routes/layouts/administration";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const adminConnectionsRoute = createRoute({
  getParentRoute: () => administrationRoute,
  path: "/settings/admin/connections",
  staticData: { placeholder: "Manage connectors" },
  component: PlaceholderPage,
});
