/*
 * Has no page of its own: `/customize/` leads to the connectors, and its search isn't carried
 * along.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const customizeRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/customize/",
  beforeLoad: () => {
    throw redirect({ to: "/customize/connectors", replace: true });
  },
});
