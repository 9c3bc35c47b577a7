import { createRoute } from "@tanstack/react-router";
import { loadCanvasRoute } from "@/client/chat/route/load-canvas-route";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const automationRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/a/$workflowId",
  loader: ({ params, context }) =>
    loadCanvasRoute({
      canvasId: params.workflowId,
      queryCache: context.queryClient,
      isWorkflowRoute: true,
    }),
  staticData: { placeholder: "Automation" },
  component: PlaceholderPage,
});
