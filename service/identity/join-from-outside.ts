import type { ExternalChannelType } from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { domainOf, ownerOfDomain } from "../records/identity";
import { invitations, invitationsTo } from "../records/invitations";
import { type OrganizationRecord, organizations } from "../records/organizations";
import { newPerson, type Person, people, peopleAt } from "../records/people";
import { acceptInvitations } from "../rights/sent-grants";
import { memberJoined } from "./member-joined";

type Way = ExternalChannelType | "email";

/** The join policy that holds for people with an address of the organisation's, by the way on which they reach Korvel. */
const POLICIES: Partial<Record<Way, keyof OrganizationRecord>> = {
  slack_channel: "slack_domain_automatic_membership",
  linear_team: "linear_automatic_membership",
  microsoft_teams_channel: "microsoft_teams_automatic_membership",
  email: "email_automatic_membership",
};

/** Makes a member of somebody who wrote to Korvel from another tool, if the join policies let them in. */
export function joinFromOutside(
  service: ServiceContext,
  organizationId: string,
  email: string,
  way: Way,
): Person | undefined {
  const { store } = service;
  const address = email.trim().toLowerCase();
  const known = peopleAt(store, address).find(({ organization_id }) => organization_id === organizationId);
  if (known) return known.status === "active" ? known : undefined;
  const organization = organizations(store).get(organizationId);
  if (!organization || !mayJoin(service, organization, address, way)) return undefined;

  const [firstName = "", ...lastNames] = (address.split("@")[0] ?? "").split(/[._-]+/).map(capitalized);
  const person = store.transaction(() => {
    const joined = people(store).put({
      ...newPerson(createId("user"), organizationId),
      email: address,
      first_name: firstName,
      last_name: lastNames.join(" ") || null,
    });
    acceptInvitations(store, joined);
    // It can't be revoked any more. Nobody becomes an admin by a message from outside.
    for (const { id, organization_id, state } of invitationsTo(store, address)) {
      if (organization_id !== organizationId || state !== "pending") continue;
      invitations(store).patch(id, { state: "accepted", role: joined.role });
    }
    return joined;
  });
  memberJoined(service, person, { joined_by: way });
  return person;
}

function mayJoin(
  { store }: ServiceContext,
  organization: OrganizationRecord,
  address: string,
  way: Way,
): boolean {
  // Whoever writes there is a full member of the workspace, whatever their address.
  if (way === "slack_channel" && organization.slack_workspace_automatic_membership) return true;
  const policy = POLICIES[way];
  return (
    policy !== undefined &&
    organization[policy] === true &&
    ownerOfDomain(store, domainOf(address)) === organization.id
  );
}

function capitalized(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}
