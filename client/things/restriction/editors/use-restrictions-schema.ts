import { useApiQuery } from "@/client/core/api/queries";

/** The systems, resources and levels that a policy may name. */
export function useRestrictionsSchema() {
  return useApiQuery("get", "/restrictions/schema");
}
