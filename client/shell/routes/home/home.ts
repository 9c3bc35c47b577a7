import { createRoute, lazyRouteComponent } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const homeRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/home/",
  component: lazyRouteComponent(() => import("@/client/home/home-page"), "HomePage"),
});
