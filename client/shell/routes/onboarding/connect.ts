import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const onboardingConnectRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/connect",
  staticData: { placeholder: "Connect your tools", shouldHideSidebar: true },
  component: PlaceholderPage,
});
