/*
 * Routes an agent's address and fills the query cache with its canvas and text before the page
 * shows. A canvas that is refused or missing ends as not found, with data that tells the two
 * apart, and one that is no automation is sent on to its canvas address.
 */
import { createRoute, notFound, redirect } from "@tanstack/react-router";
import { canvasAccessNotAllowed, canvasNotFound } from "@/client/core/api/access-error";
import { isCanvasAccessNotAllowedError, isNotFoundError } from "@/client/core/api/api-error";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions, canvasTextQueryOptions } from "@/client/core/queries/canvases";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { validateAgentSearch } from "@/client/shell/routes/search/validate-agent-search";
import { barOnItsWay } from "@/client/shell/session/bars-on-their-way";
import { isAutomationCanvas } from "@/client/things/automation/automation-canvas";

/**
 * Has to equal the id that the router builds from the parent's id and this path, as `notFound`
 * names its handling route by it.
 */
const routeId = "/_authenticated-route/agents/$agentId";

export const agentRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/agents/$agentId",
  validateSearch: validateAgentSearch,
  loader: async ({ params: { agentId }, context }) => {
    // Both requests start together, and a failure of either lands in the catch. The text is only
    // put in the cache, not read here.
    const [{ data: canvas }] = await Promise.all([
      context.queryClient.ensureQueryData(canvasQueryOptions(agentId)),
      context.queryClient.ensureQueryData(canvasTextQueryOptions(agentId)),
    ]).catch((error: unknown) => {
      if (isCanvasAccessNotAllowedError(error)) {
        throw notFound({ routeId, data: canvasAccessNotAllowed(agentId) });
      }
      if (isNotFoundError(error)) {
        throw notFound({ routeId, data: canvasNotFound(entityLabels.automation) });
      }
      throw error;
    });
    // Whom only a link lets in learns nothing of how it runs.
    if (canvas.type === "shared") throw notFound({ routeId, data: canvasAccessNotAllowed(agentId) });
    // Comes after the check for shared canvases, so those are refused and not redirected.
    if (!isAutomationCanvas(canvas)) {
      throw redirect({ to: "/m/$canvasId", params: { canvasId: agentId }, replace: true });
    }
  },
  pendingComponent: barOnItsWay,
  component: lazyPage(() => import("@/client/automations/overview/agent-page"), "AgentPage"),
});
