import { createRoute } from "@tanstack/react-router";
import { validateCanvasRouteSearch } from "@/client/chat/route/canvas-route-search";
import { loadCanvasRoute } from "@/client/chat/route/load-canvas-route";
import { rootRoute } from "@/client/shell/routes/layouts/root";
import { PlaceholderPage } from "@/client/shell/routes/placeholder-page";

export const automationRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/a/$workflowId",
  validateSearch: validateCanvasRouteSearch,
  loader: ({ params: { workflowId }, context, location }) =>
    loadCanvasRoute({
      canvasId: workflowId,
      queryCache: context.queryClient,
      isWorkflowRoute: true,
      chatId: validateCanvasRouteSearch(location.search).chatId,
      navigationData: location.state.memoNavigationData?.[workflowId],
    }),
  staticData: { placeholder: "Automation" },
  component: PlaceholderPage,
});
