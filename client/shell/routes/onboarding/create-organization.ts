import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const createOrganizationRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/onboarding/org/create",
  staticData: { placeholder: "Create your workspace", shouldHideSidebar: true },
  component: PlaceholderPage,
});
