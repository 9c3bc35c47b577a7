import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

/** Asks again for what people's assistants may do, after something that decides it has changed. */
export function invalidateEffectivePolicies(): Promise<void> {
  return appQueryClient.invalidateQueries({
    queryKey: apiQueryKey("get", "/users/{user_id}/effective_restriction_policy"),
  });
}
