/*
 * Opens a workflow's canvas at `/a/…`, directly under the root and so outside the signed-in guard.
 * The loader starts preparing the document without waiting for it; the router waits only for what
 * `loadCanvasRoute` gives back.
 */
import { createRoute } from "@tanstack/react-router";
import { prepareDocument } from "@/client/canvas/page/prepare-document";
import { validateCanvasRouteSearch } from "@/client/chat/route/canvas-route-search";
import { loadCanvasRoute } from "@/client/chat/route/load-canvas-route";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { barsOnTheirWay } from "@/client/shell/session/bars-on-their-way";

export const automationRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/a/$workflowId",
  validateSearch: validateCanvasRouteSearch,
  loader: ({ params: { workflowId }, context, location }) => {
    // A failure counts when the document itself asks.
    prepareDocument().catch(() => {});
    // Loaders aren't handed the validated search, so it is validated again for the chat id.
    // Navigation data is looked up by this id, so an entry for another canvas isn't used.
    return loadCanvasRoute({
      canvasId: workflowId,
      queryCache: context.queryClient,
      isWorkflowRoute: true,
      chatId: validateCanvasRouteSearch(location.search).chatId,
      navigationData: location.state.memoNavigationData?.[workflowId],
    });
  },
  pendingComponent: barsOnTheirWay,
  component: lazyPage(() => import("@/client/automations/page/automation-page"), "AutomationPage"),
});
