import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const appRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/apps/$appId",
  staticData: { placeholder: "App" },
  component: PlaceholderPage,
});
