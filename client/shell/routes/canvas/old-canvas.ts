/*
 * Leads `/canvas/…` to `/m/…` with id and search kept, so that such links still open.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";

export const oldCanvasRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/canvas/$canvasId",
  beforeLoad: ({ params }) => {
    throw redirect({ to: "/m/$canvasId", params, search: true, replace: true });
  },
});
