import { apiQueryOptions } from "@/client/core/api/queries";
import { connectFlow } from "./integration-utils";

/** Changes made here write or mark the cached lists, and a returning window reads them anew. */
const FRESH_MS = 30_000;

/** All connectors with their state for the signed-in user. */
export const userConnectionsQuery = {
  ...apiQueryOptions("get", "/connections", { params: { query: { flow: connectFlow } } }),
  staleTime: FRESH_MS,
};

/** Those among them that the user can work with now. */
export const connectedConnectionsQuery = {
  ...apiQueryOptions("get", "/connections", { params: { query: { flow: connectFlow, connected: true } } }),
  staleTime: FRESH_MS,
};

/** Those that must be connected again: few, and asked for by every window. */
export const brokenConnectionsQuery = {
  ...apiQueryOptions("get", "/connections", {
    params: { query: { flow: connectFlow, should_reauthorize: true } },
  }),
  staleTime: FRESH_MS,
};

/** What admins installed for the whole organization. */
export const orgConnectionsQuery = {
  ...apiQueryOptions("get", "/integrations/org_connections"),
  staleTime: FRESH_MS,
};

export function orgConnectionDetailsQuery(integrationId: string) {
  return apiQueryOptions("get", "/integrations/org_connections/{integration_id}", {
    params: { path: { integration_id: integrationId } },
  });
}
