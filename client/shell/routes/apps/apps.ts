import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const appsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/apps/",
  staticData: { placeholder: "Apps" },
  component: PlaceholderPage,
});
