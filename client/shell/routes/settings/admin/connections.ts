/*
 * Registers the page for managing connectors as a child of administrationRoute, not
 * authenticatedRoute. Its search has a validator of its own, apart from the one at the account's
 * connections address.
 */
import { createRoute } from "@tanstack/react-router";
import { administrationRoute } from "@/client/shell/routes/layouts/administration";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateConnectorSettingsSearch } from "@/client/shell/routes/search/validate-connector-settings-search";

export const adminConnectionsRoute = createRoute({
  getParentRoute: () => administrationRoute,
  path: "/settings/admin/connections",
  validateSearch: validateConnectorSettingsSearch,
  component: lazyPage(
    () => import("@/client/connections/admin/manage-connectors-page"),
    "ManageConnectorsPage",
  ),
});
