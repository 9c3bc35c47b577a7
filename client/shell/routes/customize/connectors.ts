import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { validateConnectorsSearch } from "@/client/shell/routes/search/validate-connectors-search";

export const customizeConnectorsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/connectors/",
  validateSearch: validateConnectorsSearch,
  staticData: {
    placeholder: "Connectors",
    customizeGate: { section: "connectors", place: "customize" },
  },
  component: PlaceholderPage,
});
