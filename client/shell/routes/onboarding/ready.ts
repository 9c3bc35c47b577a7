import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const onboardingReadyRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/ready",
  staticData: { placeholder: "Almost ready", shouldHideSidebar: true },
  component: PlaceholderPage,
});
