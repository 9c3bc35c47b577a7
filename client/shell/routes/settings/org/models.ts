/*
 * Registers the organization's models page under the authenticated route. The page module lies
 * with the general settings, not the admin code.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const orgModelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/models",
  component: lazyPage(
    () => import("@/client/settings/models/page/organization-models-page"),
    "OrganizationModelsPage",
  ),
});
