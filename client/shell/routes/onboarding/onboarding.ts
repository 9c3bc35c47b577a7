import { createRoute, lazyRouteComponent } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const onboardingRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/",
  staticData: { shouldHideSidebar: true },
  component: lazyRouteComponent(() => import("@/client/home/first-visit-page"), "FirstVisitPage"),
});
