import { createId } from "@/shared/identifiers";
import { forbidden, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { invitationAnswer, invitations, invitationsTo } from "../records/invitations";
import { organizations } from "../records/organizations";
import { type Person, people } from "../records/people";
import type { Store } from "../store/store";
import { operations } from "./operations";

export const invitationOperations = operations({
  createInvitation({ user, body, store, service }) {
    const email = body.email.toLowerCase();
    const known = invitationsTo(store, email).find(
      ({ organization_id }) => organization_id === user.organization_id,
    );
    const role = body.role ?? known?.role ?? "member";
    checkMayInvite(store, user, email);
    if (role !== "member" && user.role !== "admin") throw forbidden("Only admins can invite admins");
    const isMember = people(store)
      .list()
      .some((person) => person.organization_id === user.organization_id && person.email === email);
    if (isMember) throw new ServiceError(409, `${email} belongs to your organization already`);

    const invitation = invitations(store).put({
      id: known?.id ?? createId("invitation"),
      organization_id: user.organization_id,
      email,
      role,
      state: "pending",
      updated_at: new Date(service.clock.now()).toISOString(),
    });
    recordAuditEvent(service, "invitation_sent", user, { email });
    return { data: invitationAnswer(invitation) };
  },
});

function checkMayInvite(store: Store, user: Person, email: string): void {
  const organization = organizations(store).get(user.organization_id);
  if (user.role !== "admin" && organization?.allow_members_to_invite === false) {
    throw forbidden("Only admins can invite new members to this organization");
  }
  const domain = email.slice(email.lastIndexOf("@") + 1);
  if (domain !== organization?.email_domain && !organization?.allow_external_domain_membership_invites) {
    throw new ServiceError(422, "Only addresses of your organization's verified domains can be invited");
  }
}
