/*
 * Lists who a person is in outside tools, from two sources: identities stored for them and the
 * names on accounts they connected themselves. Both are brought into one shape and then matched
 * with the connector catalogue, which gives the tool's name and logo. Nothing is written here.
 */
import type { LinkedIdentity } from "@/api/types";
import { findConnector } from "../connections/catalogue";
import type { ServiceContext } from "../context";
import { lookup } from "../store/record-index";
import { collection, type StoredRecord } from "../store/store";
import { accountsOf } from "./connection-accounts";
import { fullName, type Person } from "./people";

/** Who somebody is in an outside tool of their organisation, where Korvel meets them by that name. */
interface LinkedIdentityRecord extends StoredRecord {
  readonly organization_id: string;
  readonly user_id: string;
  readonly connector_key: string;
  readonly external_id: string | null;
  readonly handle: string | null;
  readonly display_name: string;
  readonly url: string | null;
}

export const linkedIdentities = collection<LinkedIdentityRecord>("linked-identities");

const linkedTo = lookup(linkedIdentities, ({ user_id }) => user_id);

/** Those of the organisation's tools first, then what the person's own accounts say of them elsewhere. */
export function identitiesOf(service: ServiceContext, person: Person): LinkedIdentity[] {
  const linked = linkedTo(service.store, person.id);
  // A stored identity wins over an account of the same connector. Accounts aren't compared with
  // each other, so two named ones of one connector both appear.
  const known = new Set(linked.map(({ connector_key }) => connector_key));
  const signedIn = accountsOf(service.store, person.id).flatMap(({ connector_key, account }) => {
    const name = account?.name;
    // An account without a name says nothing about who the person is, so it is left out.
    if (!name || known.has(connector_key)) return [];
    return { connector_key, external_id: null, handle: null, display_name: name, url: account.url ?? null };
  });
  return [...linked, ...signedIn].flatMap(({ connector_key, external_id, handle, display_name, url }) => {
    const connector = findConnector(connector_key);
    // An identity whose connector the catalogue doesn't have is dropped, since there would be no
    // name to show.
    if (!connector) return [];
    // An empty display name falls back to the person's full name, then to the connector's.
    return {
      provider: connector_key,
      provider_name: connector.name,
      external_id,
      handle,
      display_name: display_name || fullName(person) || connector.name,
      logo_url: `${service.address}/assets/${connector.logo ?? "logos/mcp-logo.svg"}`,
      url,
    };
  });
}
