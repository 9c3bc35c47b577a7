import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const onboardingProfileRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/profile",
  staticData: { placeholder: "Your profile", shouldHideSidebar: true },
  component: PlaceholderPage,
});
