/*
 * Groups routes under the signed-in layout without adding to their address; it renders only its
 * children.
 */
import { createRoute, Outlet } from "@tanstack/react-router";
import { authenticatedRoute } from "./authenticated";

export const administrationRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  id: "_admin-routes",
  component: Outlet,
});
