/*
 * Serves the runs page inside the signed-in layout. Its literal path is matched ahead of
 * `/agents/$agentId`, and its code loads on demand.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateRunsSearch } from "@/client/shell/routes/search/validate-agent-search";

export const runsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/runs",
  validateSearch: validateRunsSearch,
  component: lazyPage(() => import("@/client/automations/runs/runs-page"), "RunsPage"),
});
