import { createRoute, lazyRouteComponent } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";

export const forceUpgradeRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/force-upgrade",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyRouteComponent(() => import("@/client/shell/guards/force-upgrade-page"), "ForceUpgradePage"),
});
