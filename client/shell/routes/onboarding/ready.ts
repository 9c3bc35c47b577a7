/*
 * Registers the ready step as a full-window page: both frame parts are hidden, and ReadyStep is
 * looked up by name in the deferred module.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const onboardingReadyRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/ready",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(() => import("@/client/home/onboarding/ready/ready-step"), "ReadyStep"),
});
