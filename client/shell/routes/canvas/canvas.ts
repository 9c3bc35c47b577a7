/*
 * Opens a canvas at `/m/…`, directly under the root and so outside the signed-in guard. It is also
 * the parent of the address with a title, so its loader and page serve both forms.
 */
import { createRoute } from "@tanstack/react-router";
import { prepareDocument } from "@/client/canvas/page/prepare-document";
import { validateCanvasRouteSearch } from "@/client/chat/route/canvas-route-search";
import { loadCanvasRoute } from "@/client/chat/route/load-canvas-route";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { lazyPage } from "@/client/shell/routes/lazy-page";
import { barsOnTheirWay } from "@/client/shell/session/bars-on-their-way";

export const canvasRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/m/$canvasId",
  validateSearch: validateCanvasRouteSearch,
  // Preparing the document and loading the canvas run side by side. The search is validated anew
  // because the router gives loaders only the raw location, and navigation data counts only under
  // this canvas's id.
  loader: ({ params: { canvasId }, context, location }) => {
    // A failure counts when the document itself asks.
    prepareDocument().catch(() => {});
    return loadCanvasRoute({
      canvasId,
      queryCache: context.queryClient,
      isWorkflowRoute: false,
      chatId: validateCanvasRouteSearch(location.search).chatId,
      navigationData: location.state.memoNavigationData?.[canvasId],
    });
  },
  pendingComponent: barsOnTheirWay,
  component: lazyPage(() => import("@/client/canvas/page/canvas-route"), "CanvasRoute"),
});
