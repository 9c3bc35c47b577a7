import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const onboardingRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/",
  staticData: { placeholder: "Welcome", shouldHideSidebar: true },
  component: PlaceholderPage,
});
