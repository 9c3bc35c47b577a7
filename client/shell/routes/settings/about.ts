/*
 * Registers the about page under the authenticated route, loading its code through a dynamic
 * import instead of a static one.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const aboutRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/about/",
  component: lazyPage(() => import("@/client/settings/usage/about/about-page"), "AboutPage"),
});
