import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

/** Has groups read again wherever they are shown or searched; the promise ends when they are. */
export async function refreshGroups(): Promise<void> {
  await Promise.all([
    appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/groups") }),
    appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/groups/{group_id}") }),
  ]);
}
