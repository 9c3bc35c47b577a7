import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const onboardingPermissionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/permissions",
  staticData: { placeholder: "Permissions", shouldHideSidebar: true },
  component: PlaceholderPage,
});
