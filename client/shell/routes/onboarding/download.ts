import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const onboardingDownloadRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/download",
  staticData: { placeholder: "Get the desktop app", shouldHideSidebar: true },
  component: PlaceholderPage,
});
