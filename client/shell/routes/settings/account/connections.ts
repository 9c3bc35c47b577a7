/*
 * Registers the account's connections address and runs its search through
 * validateConnectorsSearch. The component is the shared PlaceholderPage, so what is particular to
 * this address sits in staticData.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { validateConnectorsSearch } from "@/client/shell/routes/search/validate-connectors-search";

export const accountConnectionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/connections",
  validateSearch: validateConnectorsSearch,
  staticData: {
    placeholder: "Connectors",
    customizeGate: { section: "connectors", place: "legacy" },
  },
  component: PlaceholderPage,
});
