import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const homeRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/home/",
  component: lazyPage(() => import("@/client/home/home-page"), "HomePage"),
});
