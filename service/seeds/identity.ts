/*
 * Sets up how people of the two companies get in: domains, a directory and a single sign-on
 * connection. Both companies get one verified domain and have automatic membership switched on,
 * while the remaining records belong to Northwind alone. The organizations are only patched here,
 * so this has to run after the seeds that create them.
 */
import type { ServiceContext } from "../context";
import { directories, organizationDomains, ssoConnections } from "../records/identity";
import { organizations } from "../records/organizations";
import { HALDEN } from "./halden";
import { NORTHWIND } from "./northwind";

/** Both companies let their people join by their addresses; Northwind's come from a directory. */
export function seedIdentity({ store }: ServiceContext): void {
  store.transaction(() => {
    // The const assertion keeps each pair a tuple of two known strings; otherwise both halves
    // would have the looser type of an array element.
    for (const [organization_id, domain] of [
      [NORTHWIND, "northwind.example"],
      [HALDEN, "halden.example"],
    ] as const) {
      organizationDomains(store).put({
        id: `domain_${domain}`,
        organization_id,
        domain,
        state: "verified",
      });
      organizations(store).patch(organization_id, { domain_automatic_membership: true });
    }
    // Stands outside the loop because its state differs: this second domain of Northwind is still
    // pending, and no membership setting is touched for it.
    organizationDomains(store).put({
      id: "domain_northwind-labs.example",
      organization_id: NORTHWIND,
      domain: "northwind-labs.example",
      state: "pending",
    });
    directories(store).put({
      id: "directory_northwind",
      organization_id: NORTHWIND,
      name: "Northwind directory",
      type: "genericScim v2.0",
    });
    ssoConnections(store).put({
      id: "sso_northwind",
      organization_id: NORTHWIND,
      name: "Northwind accounts",
      type: "genericSaml",
      state: "active",
    });
  });
}
