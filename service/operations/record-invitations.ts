/*
 * Writes one audit event for each pending invitation among an item's grants that was sent and
 * wasn't there before.
 */
import type { ServiceContext } from "../context";
import { recordAuditEvent } from "../records/audit-events";
import type { Grant } from "../records/grants";
import type { Person } from "../records/people";

interface SharedItem {
  readonly id: string;
  readonly grants: readonly Grant[];
}

/** Tells the admins whom somebody has just invited by e-mail to a canvas or a folder. */
export function recordInvitations(
  service: ServiceContext,
  sender: Person,
  { id, grants }: SharedItem,
  earlier: readonly Grant[] = [],
): void {
  // Address and sending time must both match: an invitation sent again to the same address has a
  // new time and is recorded again. Without earlier grants, each sent one counts as new.
  const wasSent = ({ email, invitation_sent_at }: Grant) =>
    earlier.some((grant) => grant.email === email && grant.invitation_sent_at === invitation_sent_at);
  for (const grant of grants) {
    if (grant.grantee_type !== "pending_invitation" || !grant.invitation_sent_at || wasSent(grant)) continue;
    recordAuditEvent(service, "invitation_sent", sender, { email: grant.email, invited_to: id });
  }
}
