/*
 * Serves the list of apps at `/apps/` inside the signed-in layout, with a validated search and
 * code that loads on demand.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateAppsSearch } from "@/client/shell/routes/search/validate-apps-search";

export const appsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/apps/",
  validateSearch: validateAppsSearch,
  component: lazyPage(() => import("@/client/apps/list/apps-route"), "AppsRoute"),
});
