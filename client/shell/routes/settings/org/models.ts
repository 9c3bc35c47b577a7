import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const orgModelsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/models",
  staticData: { placeholder: "Models" },
  component: PlaceholderPage,
});
