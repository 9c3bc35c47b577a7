/*
 * Sends the change of default workspace to the server and then brings the cached list of
 * connections in line with it. On success the cache is edited in place of a refetch; on failure
 * the list is marked stale so the real state is fetched.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { OrgConnection } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { orgConnectionsQuery } from "@/client/things/connection/connection-queries";

/** Makes one of several workspaces the one that Korvel turns to when nobody names another. */
export function useSlackDefaultWorkspace() {
  const queryClient = useQueryClient();
  const { mutateAsync, isPending, variables } = useApiMutation(
    "post",
    "/integrations/slack/installations/{installation_id}/default",
  );
  // Catches the request's error itself and shows it, so callers can drop the promise.
  const makeDefault = async ({ id, data }: OrgConnection) => {
    try {
      await mutateAsync({ params: { path: { installation_id: id } } });
    } catch (error) {
      showErrorToast(error);
      // Another admin may have removed it.
      void queryClient.invalidateQueries(orgConnectionsQuery);
      // Leaves before the cache is edited and the success message is shown.
      return;
    }
    // Runs only after the server has agreed. With nothing cached, the updater returns undefined
    // and the cache stays as it is.
    queryClient.setQueryData(
      orgConnectionsQuery.queryKey,
      (answer) => answer && { ...answer, data: answer.data.map((other) => withDefault(other, id)) },
    );
    const name = data.type === "slack" && data.organization_name;
    toastSuccess(`${name || "Slack workspace"} is now default`);
  };
  // The variables belong to the latest call, so they are read only while it is pending.
  return { makeDefault, settingDefaultId: isPending ? variables.params.path.installation_id : null };
}

/**
 * Sets the flag on every Slack connection, not just the chosen one: if A was the default and B is
 * chosen, A turns false and B true. Connections of other types come back unchanged.
 */
function withDefault(connection: OrgConnection, defaultId: string): OrgConnection {
  const { id, data } = connection;
  return data.type === "slack"
    ? { ...connection, data: { ...data, is_default: id === defaultId } }
    : connection;
}

export function isDefaultSlackWorkspace({ data }: OrgConnection): boolean {
  return data.type === "slack" && data.is_default === true;
}
