/*
 * Sets up a second organization, Larkspur, with a verified domain, a directory and three people.
 * The organization is put first, and the records after it point to it through the same id. No
 * onboarding time is given here, so whatever newOrganization and newPerson set for it stays.
 */
import type { ServiceContext } from "../context";
import { recommendFirstConnectors } from "../records/connector-settings";
import { directories, organizationDomains } from "../records/identity";
import { newOrganization, organizations } from "../records/organizations";
import { newPerson, people } from "../records/people";

const LARKSPUR = "org_larkspur";

/** First and last name, and what sets them apart. */
const TEAM = [
  ["Wren", "Calloway", { role: "admin" }],
  ["Theo", "Marsh", {}],
  ["Vera", "Lund", { directory_managed: true, title: "Architect" }],
] as const;

/** A company that nobody has set up yet: its founder, somebody who came first, and one whom the directory names. */
export function seedNewcomers({ store }: ServiceContext): void {
  store.transaction(() => {
    organizations(store).put({
      ...newOrganization(LARKSPUR, "Larkspur Studio"),
      domain_automatic_membership: true,
      allow_external_domain_membership_invites: false,
      scim_synced_attributes: { name: true, title: true },
    });
    recommendFirstConnectors(store, LARKSPUR);
    organizationDomains(store).put({
      id: "domain_larkspur.example",
      organization_id: LARKSPUR,
      domain: "larkspur.example",
      state: "verified",
    });
    directories(store).put({
      id: "directory_larkspur",
      organization_id: LARKSPUR,
      name: "Larkspur directory",
      type: "genericScim v2.0",
    });
    for (const [firstName, lastName, different] of TEAM) {
      const handle = firstName.toLowerCase();
      people(store).put({
        ...newPerson(`user_${handle}`, LARKSPUR),
        email: `${handle}.${lastName.toLowerCase()}@larkspur.example`,
        first_name: firstName,
        last_name: lastName,
        ...different,
      });
    }
  });
}
