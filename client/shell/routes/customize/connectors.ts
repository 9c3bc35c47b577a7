/*
 * Serves the list of connectors inside the signed-in layout, with a validated search. Its gate
 * data names section and place but, unlike a single connector's, no legacy search, as the path has
 * no parameter to translate.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateConnectorsSearch } from "@/client/shell/routes/search/validate-connectors-search";

export const customizeConnectorsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/connectors/",
  validateSearch: validateConnectorsSearch,
  staticData: {
    customizeGate: { section: "connectors", place: "customize" },
  },
  component: lazyPage(() => import("@/client/connections/page/connectors-places"), "CustomizeConnectorsPage"),
});
