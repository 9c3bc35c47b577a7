/*
 * Registers the usage page under the authenticated route. validateUsageSearch supplies the
 * period's start and end, so a chosen period can be kept in the address.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateUsageSearch } from "@/client/shell/routes/search/validate-usage-search";

export const orgUsageRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/usage",
  validateSearch: validateUsageSearch,
  component: lazyPage(() => import("@/client/settings/usage/usage-page"), "UsagePage"),
});
