import { createRoute, lazyRouteComponent } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const orgNetworkRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/network",
  component: lazyRouteComponent(
    () => import("@/client/admin/restrictions/network/network-settings-page"),
    "NetworkSettingsPage",
  ),
});
