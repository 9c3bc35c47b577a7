/*
 * Leads `/c/…` to `/m/…` with id and search kept; Back doesn't return to the short address.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { rootRoute } from "@/client/shell/routes/layouts/root";

export const shortCanvasRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: "/c/$canvasId",
  beforeLoad: ({ params }) => {
    throw redirect({ to: "/m/$canvasId", params, search: true, replace: true });
  },
});
