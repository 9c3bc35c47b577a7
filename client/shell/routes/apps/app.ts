/*
 * Serves a single app by its id inside the signed-in layout; without a loader, the page fetches
 * what it needs.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const appRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/apps/$appId",
  component: lazyPage(() => import("@/client/apps/running/app-route"), "AppRoute"),
});
