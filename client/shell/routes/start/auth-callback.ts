/*
 * Registers the sign-in callback directly under the root route, outside the authenticated one, and
 * receives its payload as a path segment.
 */
import { createRoute } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const authCallbackRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/auth_callback/$authPayload",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(() => import("@/client/shell/session/auth-callback-page"), "AuthCallbackPage"),
});
