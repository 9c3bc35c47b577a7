import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { refreshGroups } from "@/client/core/queries/refresh-groups";
import { invalidateEffectivePolicies } from "@/client/things/restriction/state/effective-policies";

/** Has groups and their members read again after people came or went, for whom other restrictions hold now. */
export async function refreshMemberships(): Promise<void> {
  await Promise.all([
    appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/groups/{group_id}/members") }),
    refreshGroups(),
    invalidateEffectivePolicies(),
  ]);
}
