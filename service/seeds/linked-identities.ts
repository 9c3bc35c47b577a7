/*
 * Gives the people of Northwind their accounts at other services, derived from what their person
 * records say. The team is read from the store, so people have to be sown before, and whoever is
 * added afterwards gets nothing from this run. Each person receives a Slack identity, and those
 * whose title begins with "Engineer" a GitHub one as well.
 */
import type { ServiceContext } from "../context";
import { linkedIdentities } from "../records/linked-identities";
import { fullName, people } from "../records/people";
import { NORTHWIND } from "./northwind";

/** Everybody at Northwind is in its Slack workspace, and engineers are on GitHub too. */
export function seedLinkedIdentities({ store }: ServiceContext): void {
  // Goes by organization and not by address, because Ana's account at Halden has a Northwind
  // address too. Records of another type than "user" are left out.
  const team = people(store)
    .list()
    .filter(({ organization_id, type }) => organization_id === NORTHWIND && type === "user");
  store.transaction(() => {
    for (const person of team) {
      const name = fullName(person) ?? "";
      // The part before the @, such as "ana.ruiz". Without an email it becomes an empty string, so
      // the lines below still work.
      const [handle = ""] = person.email?.split("@") ?? [];
      const shared = { organization_id: NORTHWIND, user_id: person.id, display_name: name };
      // From "ana.ruiz" come the external id U0ANARUIZ, with the dot removed and at most nine
      // characters kept after U0, and the handle "ana".
      linkedIdentities(store).put({
        ...shared,
        id: `identity_slack_${person.id}`,
        connector_key: "slack",
        external_id: `U0${handle.replace(/\W/g, "").slice(0, 9).toUpperCase()}`,
        handle: handle.split(".")[0] ?? handle,
        url: `https://northwind.slack.example/team/${handle}`,
      });
      // Matches the beginning of the title, so "Engineering lead" counts as well; a person without
      // a title is skipped.
      if (!person.title?.startsWith("Engineer")) continue;
      linkedIdentities(store).put({
        ...shared,
        id: `identity_github_${person.id}`,
        connector_key: "github",
        external_id: null,
        handle: `@${handle.replace(".", "-")}`,
        url: `https://github.example/${handle.replace(".", "-")}`,
      });
    }
  });
}
