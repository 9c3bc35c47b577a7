import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const customizeConnectorRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/connectors/$slug",
  staticData: {
    placeholder: "Connector",
    customizeGate: {
      section: "connectors",
      place: "customize",
      legacySearch: ({ slug = "" }) => ({ query: slug }),
    },
  },
  component: PlaceholderPage,
});
