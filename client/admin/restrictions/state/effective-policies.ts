import { appQueryClient } from "@/client/core/api/queries";

/** Asks again for what people's assistants may do, after something that decides it has changed. */
export function invalidateEffectivePolicies(): Promise<void> {
  return appQueryClient.invalidateQueries({
    queryKey: ["get", "/users/{user_id}/effective_restriction_policy"],
  });
}
