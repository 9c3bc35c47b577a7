/*
 * Puts the onboarding's connect step at its own address, with neither sidebar nor topbar around
 * it. The page's import stands in a function, so loading this route doesn't fetch it.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const onboardingConnectRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/connect",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(
    () => import("@/client/home/onboarding/connect/onboarding-connect-step"),
    "OnboardingConnectStep",
  ),
});
