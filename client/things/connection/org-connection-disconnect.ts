/*
 * Deletes the installation at the service first and touches the cache only after that succeeded or
 * answered "not found". Any other error is thrown with the cached lists unchanged.
 */
import type { QueryClient } from "@tanstack/react-query";
import type { OrgConnection } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { isNotFoundError } from "@/client/core/api/api-error";
import { connectionDependentQuery } from "@/client/core/queries/spaces";
import { orgConnectionDetailsQuery, orgConnectionsQuery } from "./connection-queries";

/** Removes an installation for the whole organization. */
export async function disconnectOrgConnection(
  { id }: OrgConnection,
  queryClient: QueryClient,
): Promise<void> {
  const { error } = await apiClient.DELETE("/integrations/org_connections/{integration_id}", {
    params: { path: { integration_id: id } },
  });
  // Another admin may have been quicker.
  if (error && !isNotFoundError(error)) throw error;
  // Takes the row out at once, before the list is read again. Without a cached list the updater
  // gives undefined, which writes nothing.
  queryClient.setQueryData(
    orgConnectionsQuery.queryKey,
    (answer) => answer && { ...answer, data: answer.data.filter((connection) => connection.id !== id) },
  );
  // One of the others may be the default now.
  void queryClient.invalidateQueries(orgConnectionsQuery);
  queryClient.removeQueries({ queryKey: orgConnectionDetailsQuery(id).queryKey });
  // Not awaited: the caller's promise may resolve before the lists are fresh.
  void queryClient.invalidateQueries(connectionDependentQuery);
}
