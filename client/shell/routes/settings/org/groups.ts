/*
 * Registers the groups page under the authenticated route. It takes no search validator, so the
 * address carries no typed parameters.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const orgGroupsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/groups",
  component: lazyPage(() => import("@/client/admin/people/groups/groups-page"), "GroupsPage"),
});
