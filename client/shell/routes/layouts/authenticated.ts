import { createRoute } from "@tanstack/react-router";
import { AuthenticatedRouteGuard } from "@/client/shell/session/authenticated-route-guard";
import { rootRoute } from "./root";

/** Around every page that needs a signed-in person. */
export const authenticatedRoute = createRoute({
  getParentRoute: () => rootRoute,
  id: "_authenticated-route",
  component: AuthenticatedRouteGuard,
});
