/*
 * Draws one invitation as a list item, so it belongs inside a list; a long address is cut short to
 * leave room for role and badge.
 */
import type { Invitation } from "@/api/types";
import { memberRoleLabel } from "@/client/admin/people/members/member-roles";
import { Badge } from "@/client/kit/basics/badge";
import { Icon } from "@/client/kit/icons/icon";

/** Somebody who was invited just now. */
export function InvitedCoworkerRow({ invitation }: { readonly invitation: Invitation }) {
  // The badge is the same for every row and doesn't depend on the invitation's `state`.
  return (
    <li className="flex items-center gap-3 py-2.5 text-sm">
      <Icon name="IconEmail2" className="shrink-0 text-icon-stroke" />
      <span className="min-w-0 flex-1 truncate">{invitation.email}</span>
      <span className="text-secondary-foreground">{memberRoleLabel(invitation.role)}</span>
      <Badge variant="success">
        <Icon name="IconCheckmark2Small" />
        Invite sent
      </Badge>
    </li>
  );
}
