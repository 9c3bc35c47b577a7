/*
 * Registers the debug page under the staff route. A rejected call to the host becomes undefined
 * loader data, so it doesn't replace the page with the route's error screen.
 */
import { createRoute } from "@tanstack/react-router";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { staffRoute } from "@/client/shell/routes/layouts/staff";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const debugRoute = createRoute({
  getParentRoute: () => staffRoute,
  path: "/debug/",
  // The page has enough to show without the host's answer.
  loader: () => appBridge.invoke("get-debug-data").catch(() => undefined),
  component: lazyPage(() => import("@/client/settings/desktop/debug/debug-page"), "DebugPage"),
});
