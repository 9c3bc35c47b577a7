import { createRoute, lazyRouteComponent } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const orgComputerRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/computer",
  component: lazyRouteComponent(
    () => import("@/client/admin/restrictions/network/sandbox-settings"),
    "SandboxSettings",
  ),
});
