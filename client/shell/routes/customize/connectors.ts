import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const customizeConnectorsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/connectors/",
  staticData: { placeholder: "Connectors" },
  component: PlaceholderPage,
});
