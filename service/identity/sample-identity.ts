/*
 * Tells from the stored identity records whether an organisation's sample domain, sign-on
 * connection or directory is on, and switches it by writing those same records. No separate switch
 * is kept. Switching first reads the present state and does nothing, not even an audit event, if
 * it is already the wanted one.
 */
import type { ServiceContext } from "../context";
import { recordAuditEvent } from "../records/audit-events";
import {
  directories,
  directoriesOf,
  organizationDomains,
  ownerOfDomain,
  ssoConnections,
  ssoConnectionsOf,
} from "../records/identity";
import { organizations } from "../records/organizations";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import type { IdentityPurpose } from "./setup-link";

/** What an identity service would find out is switched on and off here, one sample of each for an organisation. */
export interface SampleIdentity {
  readonly name: string;
  readonly isOn: boolean;
}

export function sampleIdentity(
  store: Store,
  organizationId: string,
  purpose: IdentityPurpose,
): SampleIdentity {
  switch (purpose) {
    case "domains": {
      const domain = sampleDomain(store, organizationId);
      // If another organisation owns the domain, this reads as off.
      return { name: domain, isOn: ownerOfDomain(store, domain) === organizationId };
    }
    case "sso": {
      const [connection] = ssoConnectionsOf(store, organizationId);
      return { name: connection?.name ?? SSO.name, isOn: connection?.state === "active" };
    }
    case "directory": {
      const [directory] = directoriesOf(store, organizationId);
      return { name: directory?.name ?? DIRECTORY.name, isOn: directory !== undefined };
    }
  }
}

const SSO = { name: "Sample identity provider", type: "genericSaml" } as const;
const DIRECTORY = { name: "Sample directory", type: "genericScim v2.0" } as const;

const CHANGED: Record<IdentityPurpose, string> = {
  domains: "domains",
  sso: "single_sign_on",
  directory: "directory",
};

export function switchSampleIdentity(
  service: ServiceContext,
  admin: Person,
  purpose: IdentityPurpose,
  isOn: boolean,
): void {
  const { store } = service;
  const { organization_id } = admin;
  if (sampleIdentity(store, organization_id, purpose).isOn === isOn) return;
  if (purpose === "domains") switchDomain(store, organization_id, isOn);
  else if (purpose === "sso") {
    const [connection] = ssoConnectionsOf(store, organization_id);
    const state = isOn ? "active" : "inactive";
    // The order of the spreads counts: a stored connection keeps its own id, name and type over
    // the sample's, and state comes last, so it wins. Off leaves the connection stored as
    // inactive, while directories are removed.
    ssoConnections(store).put({
      id: `sso_${organization_id}`,
      organization_id,
      ...SSO,
      ...connection,
      state,
    });
  } else if (isOn) {
    directories(store).put({ id: `directory_${organization_id}`, organization_id, ...DIRECTORY });
  } else for (const { id } of directoriesOf(store, organization_id)) directories(store).remove(id);
  recordAuditEvent(service, "organization_changed", admin, { changed_fields: [CHANGED[purpose]] });
}

/** Two organisations of one name can't both have the domain: the second one's attempt fails. */
function switchDomain(store: Store, organization_id: string, isOn: boolean): void {
  const domain = sampleDomain(store, organization_id);
  const id = `domain_${organization_id}_${domain}`;
  const known = organizationDomains(store)
    .list()
    .find((record) => record.organization_id === organization_id && record.domain === domain);
  if (!isOn) {
    organizationDomains(store).remove(known?.id ?? id);
    return;
  }
  // For an organisation that owns the domain already, switchSampleIdentity has returned before
  // this, so an owner found here is another one.
  const state = ownerOfDomain(store, domain) ? "failed" : "verified";
  organizationDomains(store).put({ id: known?.id ?? id, organization_id, domain, state });
}

/** Its ending belongs to nobody on the internet. */
function sampleDomain(store: Store, organizationId: string): string {
  const name = organizations(store).get(organizationId)?.name ?? "";
  // "Blue & Green Ltd." becomes blue-green-ltd- once each run of other characters is one hyphen,
  // then blue-green-ltd, and the answer is blue-green-ltd-labs.example. Since runs are joined
  // first, there is at most one hyphen to cut at either end. A name that leaves nothing gives
  // team.
  const word = name
    .normalize("NFD")
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, "-")
    .replace(/^-|-$/g, "")
    .slice(0, 40);
  return `${word || "team"}-labs.example`;
}
