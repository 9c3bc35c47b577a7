/*
 * Serves the onboarding's index address, reads one flag from its search and defers the import of
 * the page.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { checked, isOn, type RawSearch } from "@/client/shell/routes/search/search-rules";

export const onboardingRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/",
  // Just this parameter is read: { forceOrgSetup: true, x: 1 } gives { forceOrgSetup: true }, and
  // a false flag gives undefined.
  validateSearch: ({ forceOrgSetup }: RawSearch) => checked({ forceOrgSetup: isOn(forceOrgSetup) }),
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(
    () => import("@/client/home/onboarding/flow/onboarding-index-page"),
    "OnboardingIndexPage",
  ),
});
