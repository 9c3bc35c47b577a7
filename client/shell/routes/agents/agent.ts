import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const agentRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/$agentId",
  staticData: { placeholder: "Automation" },
  component: PlaceholderPage,
});
