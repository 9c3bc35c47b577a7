/*
 * Forwards the connections address to the channels page.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const orgConnectionsRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/settings/org/connections",
  beforeLoad: () => {
    // Replacing the history entry keeps Back from returning here and being redirected again.
    throw redirect({ to: "/settings/org/channels", replace: true });
  },
});
