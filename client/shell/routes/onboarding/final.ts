import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const onboardingFinalRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/final",
  staticData: { placeholder: "You're all set", shouldHideSidebar: true },
  component: PlaceholderPage,
});
