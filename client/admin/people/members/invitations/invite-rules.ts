/*
 * Works out who may invite, as a sentence for display and as a check on one user. Both go through
 * the same helper, so they agree that a missing setting means yes.
 */
import type { CurrentUser } from "@/api/types";
import { isOrgAdmin } from "@/client/core/session/org-admin";

type Organization = NonNullable<CurrentUser["organization"]>;

/** Who may join or invite, as a sentence. */
export function invitePolicySummary(organization: Organization | undefined): string {
  // Goes first: with automatic joining on, the sentence doesn't mention inviting, even if members
  // may not invite.
  if (organization?.domain_automatic_membership) {
    return "Anyone with a matching domain can join automatically.";
  }
  return membersMayInvite(organization)
    ? "Anyone in the organization can invite new members."
    : "Only admins can invite new members.";
}

export function mayInvite(user: CurrentUser | null): boolean {
  // Admins pass whatever the setting says.
  return user !== null && (isOrgAdmin(user) || membersMayInvite(user.organization));
}

/** Organisations that never decided allow it. */
function membersMayInvite(organization: Organization | undefined): boolean {
  return organization?.allow_members_to_invite ?? true;
}
