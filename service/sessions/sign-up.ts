import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { invitations, invitationsTo } from "../records/invitations";
import { newOrganization, organizations } from "../records/organizations";
import { newPerson, type Person, people } from "../records/people";
import { acceptInvitations } from "../rights/sent-grants";

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** Names and addresses travel with every list of people. */
const LONGEST = 255;

/** Creates the account, or answers in words why it can't. */
export function signUp({ store }: ServiceContext, fullName: string, email: string): Person | string {
  const name = fullName.trim().replace(/\s+/g, " ");
  const address = email.trim().toLowerCase();
  if (name === "") return "Please tell us your name.";
  if (name.length > LONGEST) return "Please tell us a shorter name.";
  if (address.length > LONGEST || !EMAIL.test(address)) return "That doesn't look like an e-mail address.";
  const isTaken = people(store)
    .list()
    .some((person) => person.email === address);
  if (isTaken) return "There is an account with this address already. Sign in instead.";

  const domain = address.slice(address.indexOf("@") + 1);
  const invitation = invitationsTo(store, address).find(({ state }) => state === "pending");
  const joined = invitation
    ? organizations(store).get(invitation.organization_id)
    : organizations(store)
        .list()
        .find((organization) => organization.email_domain === domain);
  const [firstName = name, ...lastNames] = name.split(" ");
  return store.transaction(() => {
    const organization =
      joined ?? organizations(store).put(newOrganization(createId("org"), `${firstName}'s workspace`));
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
