import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { recommendFirstConnectors } from "../records/connector-settings";
import { domainOf, ownerOfDomain } from "../records/identity";
import { invitations, invitationsTo } from "../records/invitations";
import { newOrganization, type OrganizationRecord, organizations } from "../records/organizations";
import { newPerson, type Person, people, peopleAt } from "../records/people";
import { acceptInvitations } from "../rights/sent-grants";
import type { Store } from "../store/store";

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** Names and addresses travel with every list of people. */
const LONGEST = 255;

/** Somebody's address belongs to an organisation that they may join by invitation only. */
interface ClosedOrganization {
  readonly closed: OrganizationRecord;
}

/** Creates the account, or answers why it can't: in words, or with the organisation that keeps them out. */
export function signUp(
  { store }: ServiceContext,
  fullName: string,
  email: string,
): Person | string | ClosedOrganization {
  const name = fullName.trim().replace(/\s+/g, " ");
  const address = email.trim().toLowerCase();
  if (name === "") return "Please tell us your name.";
  if (name.length > LONGEST) return "Please tell us a shorter name.";
  if (address.length > LONGEST || !EMAIL.test(address)) return "That doesn't look like an e-mail address.";
  const invitation = invitationsTo(store, address).find(({ state }) => state === "pending");
  // Whoever is invited to another organisation gets one more account there.
  const taken = peopleAt(store, address).filter(({ organization_id }) => {
    return !invitation || organization_id === invitation.organization_id;
  });
  if (taken.some(({ status }) => status === "active")) {
    return "There is an account with this address already. Sign in instead.";
  }
  if (taken.length > 0) {
    return "The account with this address has been disabled. An admin of your organization can enable it again.";
  }

  const joined = organizations(store).get(
    invitation?.organization_id ?? ownerOfDomain(store, domainOf(address)) ?? "",
  );
  if (joined && !invitation && !joined.domain_automatic_membership) return { closed: joined };
  const [firstName = name, ...lastNames] = name.split(" ");
  return store.transaction(() => {
    const organization = joined ?? foundOrganization(store, `${firstName}'s workspace`);
    const person = people(store).put({
      ...newPerson(createId("user"), organization.id),
      email: address,
      first_name: firstName,
      last_name: lastNames.join(" ") || null,
      role: joined ? (invitation?.role ?? "member") : "admin",
    });
    if (invitation) invitations(store).patch(invitation.id, { state: "accepted" });
    acceptInvitations(store, person);
    return person;
  });
}

function foundOrganization(store: Store, name: string): OrganizationRecord {
  const organization = organizations(store).put({
    ...newOrganization(createId("org"), name),
    // It has no domain of its own yet: nobody could be invited.
    allow_external_domain_membership_invites: true,
  });
  recommendFirstConnectors(store, organization.id);
  return organization;
}
