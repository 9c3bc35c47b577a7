import { createRoute } from "@tanstack/react-router";
import { loadCanvasRoute } from "@/client/chat/route/load-canvas-route";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const canvasRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/m/$canvasId",
  loader: ({ params, context }) =>
    loadCanvasRoute({
      canvasId: params.canvasId,
      queryCache: context.queryClient,
      isWorkflowRoute: false,
    }),
  staticData: { placeholder: "Canvas" },
  component: PlaceholderPage,
});
