import { codingAgentsFor } from "../records/coding-agents";
import { orgConnectionsOf } from "../records/org-connections";
import { operations } from "./operations";

export const connections = operations({
  listOrgConnections: ({ user, store }) => ({
    data: orgConnectionsOf(store, user.organization_id).map(
      ({ organization_id, ...connection }) => connection,
    ),
  }),

  listCodingAgents: ({ user, store }) => ({ data: codingAgentsFor(store, user) }),
});
