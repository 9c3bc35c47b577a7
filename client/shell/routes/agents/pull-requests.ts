/*
 * Moves `/agents/pull-requests` to the address under spaces before any loader runs, keeping the
 * search and replacing the history entry.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const agentPullRequestsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/pull-requests",
  beforeLoad: () => {
    throw redirect({ to: "/spaces/pull-requests", search: true, replace: true });
  },
});
