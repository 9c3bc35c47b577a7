/*
 * Registers the pull requests space under the authenticated route. Its search rules are in
 * validatePullRequestsSearch, and the page itself comes in through a dynamic import.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validatePullRequestsSearch } from "@/client/shell/routes/search/validate-pull-requests-search";

export const pullRequestsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/spaces/pull-requests",
  validateSearch: validatePullRequestsSearch,
  component: lazyPage(() => import("@/client/spaces/pull-requests-space"), "PullRequestsSpace"),
});
