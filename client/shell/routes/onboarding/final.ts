/*
 * Shows the questions page as the final onboarding address. The export name is plain text beside
 * the import, so renaming the component means changing it here too.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";

export const onboardingFinalRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/final",
  staticData: { shouldHideSidebar: true, shouldHideTopbar: true },
  component: lazyPage(
    () => import("@/client/home/onboarding/profile/questions/onboarding-questions-page"),
    "OnboardingQuestionsPage",
  ),
});
