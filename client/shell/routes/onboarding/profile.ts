/*
 * Puts the profile step under the authenticated layout with both frame parts hidden, and defers
 * its import until the page is wanted.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const onboardingProfileRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/profile",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(() => import("@/client/home/onboarding/profile/profile-step"), "ProfileStep"),
});
