import { createRoute, lazyRouteComponent } from "@tanstack/react-router";
import { loadCanvasRoute } from "@/client/chat/route/load-canvas-route";
import { rootRoute } from "@/client/shell/routes/layouts/root";

export const canvasRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/m/$canvasId",
  loader: ({ params, context }) =>
    loadCanvasRoute({
      canvasId: params.canvasId,
      queryCache: context.queryClient,
      isWorkflowRoute: false,
    }),
  component: lazyRouteComponent(() => import("@/client/canvas/canvas-page"), "CanvasPage"),
});
