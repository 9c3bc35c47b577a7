/*
 * Registers the restrictions page under the authenticated route. Its search goes through
 * validateRestrictionsSearch, which yields a groupId, so an address can name the group concerned.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateRestrictionsSearch } from "@/client/shell/routes/search/validate-restrictions-search";

export const orgRestrictionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/restrictions",
  validateSearch: validateRestrictionsSearch,
  component: lazyPage(() => import("@/client/admin/restrictions/page/restrictions-page"), "RestrictionsPage"),
});
