import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const appSettingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/app",
  staticData: { placeholder: "App Settings" },
  component: PlaceholderPage,
});
