import { useQueryClient } from "@tanstack/react-query";
import type { Organization } from "@/api/types";
import { changeSessionUser } from "./change-session-user";

/** Gives every view that reads the session the organisation as the service last answered it. */
export function useSetSessionOrganization(): (organization: Organization) => void {
  const queryClient = useQueryClient();
  return (organization) => changeSessionUser(queryClient, (user) => ({ ...user, organization }));
}
