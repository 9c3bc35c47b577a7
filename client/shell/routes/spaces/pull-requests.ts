import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const pullRequestsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/spaces/pull-requests",
  staticData: { placeholder: "Pull requests" },
  component: PlaceholderPage,
});
