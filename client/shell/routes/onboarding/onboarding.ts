import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const onboardingRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/",
  staticData: { shouldHideSidebar: true },
  component: lazyPage(() => import("@/client/home/first-visit-page"), "FirstVisitPage"),
});
