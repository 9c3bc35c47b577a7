import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const agentsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/",
  staticData: { placeholder: "Automations" },
  component: PlaceholderPage,
});
