/*
 * Serves the list of agents at `/agents/` inside the signed-in layout; the search is validated by
 * its own rules and the page's code loads on demand.
 */
import { createRoute } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateAgentsSearch } from "@/client/shell/routes/search/validate-agents-search";

export const agentsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/",
  validateSearch: validateAgentsSearch,
  component: lazyPage(() => import("@/client/automations/list/agents-list-page"), "AgentsListPage"),
});
