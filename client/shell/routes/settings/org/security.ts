import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgSecurityRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/security",
  staticData: { placeholder: "Security" },
  component: PlaceholderPage,
});
