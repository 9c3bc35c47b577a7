import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const inviteCoworkersRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/invite-coworkers",
  staticData: { placeholder: "Invite your coworkers", shouldHideSidebar: true },
  component: PlaceholderPage,
});
