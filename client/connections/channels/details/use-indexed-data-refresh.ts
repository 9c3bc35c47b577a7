/*
 * Posts the refresh request for one connection and puts the connection from the answer into the
 * cached details query, so that views of that query show its new state without asking again.
 */
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { orgConnectionDetailsQuery } from "@/client/things/connection/connection-queries";

/** Has a connection's data indexed anew. The service begins with it at once, and counts when it has ended. */
export function useIndexedDataRefresh(connectionId: string) {
  const details = orgConnectionDetailsQuery(connectionId);
  const { mutate, isPending } = useApiMutation(
    "post",
    "/integrations/org_connections/{integration_id}/persisted_context/refresh",
    {
      onSuccess: ({ data }, _variables, _result, { client }) => {
        // The answer holds a list of connections. If this one isn't among them there is nothing to
        // write, so the cached details are marked stale and fetched again where they are in use.
        const connection = data.connections.find(({ id }) => id === connectionId);
        if (connection) client.setQueryData(details.queryKey, { data: connection });
        else void client.invalidateQueries(details);
        showSuccessToast("Refresh started. New data may take a few minutes to appear.");
      },
      onError: (error) => showErrorToast(error),
    },
  );
  return {
    refresh: () => mutate({ params: { path: { integration_id: connectionId } } }),
    isRefreshing: isPending,
  };
}
