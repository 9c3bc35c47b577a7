import { useQuery } from "@tanstack/react-query";
import type { Space } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";

/** Connections unlock spaces: whoever connects or disconnects something reads this query again. */
export const connectionDependentQuery = apiQueryOptions("get", "/spaces");

/** The organization's spaces in their order; none until they are known. */
export function useSpaces(): readonly Space[] {
  return useQuery(connectionDependentQuery).data?.data ?? [];
}
