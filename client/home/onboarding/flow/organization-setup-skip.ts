import type { CurrentUser, Organization } from "@/api/types";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";

/**
 * Whether somebody goes through onboarding without the organisation's steps: it is set up already, or only its admins
 * may do that.
 */
export function shouldSkipOrganizationSetup(
  organization: Pick<Organization, "onboarding_completed_at"> | null | undefined,
  user: Pick<CurrentUser, "role"> | null | undefined,
): boolean {
  return Boolean(organization?.onboarding_completed_at) || !isOrgAdmin(user);
}

export function useOrganizationSetupSkip(): { readonly shouldSkip: boolean } {
  const { user } = useSession();
  return { shouldSkip: shouldSkipOrganizationSetup(user?.organization, user) };
}
