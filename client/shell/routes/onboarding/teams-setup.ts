import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const teamsSetupRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/teams-setup",
  staticData: { placeholder: "Microsoft Teams", shouldHideSidebar: true },
  component: PlaceholderPage,
});
