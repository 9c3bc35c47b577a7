import { createRoute, lazyRouteComponent } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";

export const authCallbackRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/auth_callback/$authPayload",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyRouteComponent(
    () => import("@/client/shell/session/auth-callback-page"),
    "AuthCallbackPage",
  ),
});
