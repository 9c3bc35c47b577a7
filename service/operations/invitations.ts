/*
 * Lists, sends and revokes the invitations of the asker's own organisation. Sending to an address
 * again finds the earlier invitation and writes over it under the same id, whatever its state,
 * instead of adding a second one. Addresses are put in lower case before they are stored, and both
 * the search and the look-up of known invitations build on that. Sending and revoking share one
 * rule on who may invite, and invitations for admins are left to admins in both.
 */
import { createId } from "@/shared/identifiers";
import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { domainOf, verifiedDomains } from "../records/identity";
import { invitationAnswer, invitations, invitationsTo } from "../records/invitations";
import { organizations } from "../records/organizations";
import { type Person, peopleAt } from "../records/people";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

export const invitationOperations = operations({
  /** The latest first: the one that was just sent is looked for most. */
  listInvitations({ user, query, store }) {
    // Without a query this is the empty text, which every address contains, so the whole list
    // comes back.
    const text = query.query?.trim().toLowerCase() ?? "";
    const found = invitations(store)
      .list()
      .filter(({ organization_id, email }) => {
        return organization_id === user.organization_id && email.includes(text);
      })
      .toSorted((a, b) => Date.parse(b.updated_at) - Date.parse(a.updated_at));
    return page(found, query, invitationAnswer);
  },

  createInvitation({ user, body, store, service }) {
    const email = body.email.toLowerCase();
    const known = invitationsTo(store, email).find(
      ({ organization_id }) => organization_id === user.organization_id,
    );
    // A reminder without a role repeats that of the earlier invitation. If that was "admin", a
    // member who sends it is refused below.
    const role = body.role ?? known?.role ?? "member";
    checkMayInvite(store, user, email);
    if (user.role !== "admin") {
      if (role !== "member") throw forbidden("Only admins can invite admins");
      // It would take away what an admin has decided.
      if (known?.state === "pending" && known.role !== "member") {
        throw new ServiceError(409, `An admin has invited ${email} already`);
      }
    }
    // One address can have accounts in several organisations, and only one in this organisation
    // stands in the way.
    const isMember = peopleAt(store, email).some(
      ({ organization_id }) => organization_id === user.organization_id,
    );
    if (isMember) throw new ServiceError(409, `${email} belongs to your organization already`);

    // Also brings a revoked or accepted invitation back to pending, and the new time moves it to
    // the top of the list.
    const invitation = invitations(store).put({
      id: known?.id ?? createId("invitation"),
      organization_id: user.organization_id,
      email,
      role,
      state: "pending",
      updated_at: service.clock.iso(),
    });
    recordAuditEvent(service, "invitation_sent", user, { email });
    return { data: invitationAnswer(invitation) };
  },

  revokeInvitation({ user, path, store, service }) {
    const invitation = invitations(store).get(path.invitation_id);
    if (invitation?.organization_id !== user.organization_id) throw notFound("Invitation");
    // While members may invite, they may also revoke any invitation for a member, not just those
    // they sent.
    if (!mayInvite(store, user) || (invitation.role !== "member" && user.role !== "admin")) {
      throw forbidden("Only admins can revoke this invitation");
    }
    if (invitation.state === "accepted") {
      throw new ServiceError(409, `${invitation.email} has joined your organization already`);
    }
    // Revoking twice succeeds, but leaves the time and the audit log as they were.
    if (invitation.state === "revoked") return { data: null };
    const updated_at = service.clock.iso();
    invitations(store).patch(invitation.id, { state: "revoked", updated_at });
    recordAuditEvent(service, "invitation_revoked", user, { email: invitation.email });
    return { data: null };
  },
});

/**
 * Only an explicit false shuts members out; a setting that is absent counts as allowed.
 */
function mayInvite(store: Store, user: Person): boolean {
  return (
    user.role === "admin" || organizations(store).get(user.organization_id)?.allow_members_to_invite !== false
  );
}

function checkMayInvite(store: Store, user: Person, email: string): void {
  if (!mayInvite(store, user)) {
    throw forbidden("Only admins can invite new members to this organization");
  }
  const organization = organizations(store).get(user.organization_id);
  const isOwn = verifiedDomains(store, user.organization_id).includes(domainOf(email));
  if (!isOwn && !organization?.allow_external_domain_membership_invites) {
    throw new ServiceError(422, "Only addresses of your organization's verified domains can be invited");
  }
}
