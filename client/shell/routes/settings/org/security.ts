/*
 * Registers the organization's security page under the authenticated route, its code loaded by a
 * dynamic import apart from the route tree.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const orgSecurityRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/security",
  component: lazyPage(
    () => import("@/client/admin/organization/security/org-security-page"),
    "OrgSecurityPage",
  ),
});
