/*
 * Puts the guard around its child routes without adding to their address. Its id does become part
 * of theirs, as in `/_authenticated-route/agents/$agentId`.
 */
import { createRoute } from "@tanstack/react-router";
import { AuthenticatedRouteGuard } from "@/client/shell/session/authenticated-route-guard";
import { HIDDEN_FROM_NEWCOMERS } from "./hidden-from-newcomers";
import { rootRoute } from "./root";

/** Around every page that needs a signed-in person. */
export const authenticatedRoute = createRoute({
  getParentRoute: () => rootRoute,
  id: "_authenticated-route",
  staticData: HIDDEN_FROM_NEWCOMERS,
  component: AuthenticatedRouteGuard,
});
