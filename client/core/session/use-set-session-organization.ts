import { useQueryClient } from "@tanstack/react-query";
import type { Organization } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";

/** Gives every view that reads the session the organisation as the service last answered it. */
export function useSetSessionOrganization(): (organization: Organization) => void {
  const queryClient = useQueryClient();
  // The session loader publishes whatever this answer holds.
  const { queryKey } = apiQueryOptions("get", "/users/me");
  return (organization) => {
    queryClient.setQueryData(
      queryKey,
      (answer) => answer && { ...answer, data: { ...answer.data, organization } },
    );
  };
}
