/*
 * Registers the forced upgrade page directly under the root route, outside the authenticated one,
 * with flags to hide sidebar and topbar.
 */
import { createRoute } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const forceUpgradeRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/force-upgrade",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(() => import("@/client/shell/guards/force-upgrade-page"), "ForceUpgradePage"),
});
