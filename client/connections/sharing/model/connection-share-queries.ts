import type { QueryClient } from "@tanstack/react-query";
import { apiQueryOptions, useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import {
  connectionListingQueries,
  ownedSharesQueries,
} from "@/client/things/connection/connection-listing-queries";

/** The shares of one connection, and the system that they are about. */
export function connectionSharesQuery(connectionId: string) {
  return apiQueryOptions("get", "/connection_shares", { params: { query: { connection_id: connectionId } } });
}

/** Reads again what people see of connections that others share with them. */
export async function invalidateUserShareQueries(cache: QueryClient): Promise<void> {
  await Promise.all([
    cache.invalidateQueries({ queryKey: apiQueryKey("get", "/users/{user_id}/connection_shares") }),
    cache.invalidateQueries(connectionListingQueries),
  ]);
}

/** Reads again whatever a change of a connection's shares may show in. */
export async function invalidateConnectionShareQueries(
  cache: QueryClient,
  connectionId: string,
): Promise<void> {
  await Promise.all([
    cache.invalidateQueries({ queryKey: connectionSharesQuery(connectionId).queryKey }),
    cache.invalidateQueries(ownedSharesQueries),
    invalidateUserShareQueries(cache),
  ]);
}

/** Makes a share that nobody can use yet. `create` answers whether there is one. */
export function useCreateConnectionShare(connectionId: string) {
  const { mutateAsync, isPending } = useApiMutation("post", "/connection_shares", {
    onSuccess: (_data, _variables, _result, { client }) =>
      invalidateConnectionShareQueries(client, connectionId),
    onError: (error) => showErrorToast(error),
  });
  const create = () =>
    mutateAsync({ body: { connection_id: connectionId, grantees: [] } }).then(
      () => true,
      () => false,
    );
  return { create, isCreating: isPending };
}
