/*
 * Sends `/automations/…` on to the agent's page with id and search kept; `replace` spares the
 * history the old address.
 */
import { createRoute, redirect } from "@tanstack/react-router";
import { authenticatedRoute } from "@/client/shell/routes/layouts/authenticated";

export const automationAddressRoute = createRoute({
  getParentRoute: () => authenticatedRoute,
  path: "/automations/$agentId",
  beforeLoad: ({ params }) => {
    throw redirect({ to: "/agents/$agentId", params, search: true, replace: true });
  },
});
