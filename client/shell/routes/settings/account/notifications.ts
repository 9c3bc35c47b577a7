import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const notificationSettingsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/account/notifications",
  staticData: { placeholder: "Notifications" },
  component: PlaceholderPage,
});
