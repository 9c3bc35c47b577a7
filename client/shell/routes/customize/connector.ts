/*
 * Serves one connector's page inside the signed-in layout, with static data for the customize
 * gate.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const customizeConnectorRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/connectors/$slug",
  staticData: {
    customizeGate: {
      section: "connectors",
      place: "customize",
      // The slug becomes a query here: slug "abc" gives `{ query: "abc" }`.
      legacySearch: ({ slug = "" }) => ({ query: slug }),
    },
  },
  component: lazyPage(() => import("@/client/connections/connector/connector-page"), "ConnectorPage"),
});
