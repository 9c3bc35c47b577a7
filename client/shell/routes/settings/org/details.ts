/*
 * Registers the organization details page under the authenticated route; the page's code comes in
 * through a dynamic import, not with the route.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const orgDetailsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/details",
  component: lazyPage(() => import("@/client/admin/organization/details/org-details-page"), "OrgDetailsPage"),
});
