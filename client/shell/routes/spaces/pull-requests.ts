import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";
import { validatePullRequestsSearch } from "@/client/shell/routes/search/validate-pull-requests-search";

export const pullRequestsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/spaces/pull-requests",
  validateSearch: validatePullRequestsSearch,
  staticData: { placeholder: "Pull requests" },
  component: PlaceholderPage,
});
