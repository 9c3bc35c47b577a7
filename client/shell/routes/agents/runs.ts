import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const runsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/runs",
  staticData: { placeholder: "Runs" },
  component: PlaceholderPage,
});
