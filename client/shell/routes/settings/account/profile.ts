import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const profileSettingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/profile",
  staticData: { placeholder: "Profile" },
  component: PlaceholderPage,
});
