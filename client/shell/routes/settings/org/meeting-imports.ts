import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const meetingImportsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/meeting-imports",
  staticData: { placeholder: "Import" },
  component: PlaceholderPage,
});
