import type { JoinInstructions, OrganizationDirectory, OrganizationDomain, SsoConnection } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** What an identity service vouches for, and whose it is. */
type OfOrganization<T> = StoredRecord & Readonly<T> & { readonly organization_id: string };

type DomainRecord = OfOrganization<OrganizationDomain>;
type DirectoryRecord = OfOrganization<Required<OrganizationDirectory>>;
type SsoConnectionRecord = OfOrganization<SsoConnection>;

export const organizationDomains = collection<DomainRecord>("organization-domains");
export const directories = collection<DirectoryRecord>("organization-directories");
export const ssoConnections = collection<SsoConnectionRecord>("sso-connections");

const organizationId = (record: { readonly organization_id: string }) => record.organization_id;

export const domainsOf = lookup(organizationDomains, organizationId);
export const directoriesOf = lookup(directories, organizationId);
export const ssoConnectionsOf = lookup(ssoConnections, organizationId);

const domainRecords = lookup(organizationDomains, ({ domain }) => domain);

/** Whoever has an address at one of these belongs to the organisation. */
export function verifiedDomains(store: Store, organizationId: string): string[] {
  return domainsOf(store, organizationId)
    .filter(({ state }) => state === "verified")
    .map(({ domain }) => domain);
}

/** The one organisation that has shown the domain to be its own. */
export function ownerOfDomain(store: Store, domain: string): string | undefined {
  return domainRecords(store, domain).find(({ state }) => state === "verified")?.organization_id;
}

export function domainOf(email: string): string {
  return email.slice(email.lastIndexOf("@") + 1).toLowerCase();
}

/** Where people have addresses of their own, whoever they work for. */
const PERSONAL_MAIL = new Set(
  (
    "aol.com fastmail.com gmail.com gmx.com gmx.de gmx.net googlemail.com hotmail.com icloud.com live.com mail.com " +
    "mail.ru me.com msn.com orange.fr outlook.com pm.me proton.me protonmail.com qq.com t-online.de web.de yahoo.com " +
    "yandex.ru zoho.com"
  ).split(" "),
);

export function isPersonalEmail(email: string): boolean {
  return PERSONAL_MAIL.has(domainOf(email));
}

/** What a directory keeps in step can be changed here again once the organisation has none. */
export function hasDirectory(store: Store, organizationId: string): boolean {
  return directoriesOf(store, organizationId).length > 0;
}

/** Under the organisation's id: what people read who may not join it. */
type JoinInstructionsRecord = StoredRecord & Required<Readonly<JoinInstructions>>;

export const joinInstructions = collection<JoinInstructionsRecord>("join-instructions");

export function joinInstructionsOf(store: Store, organizationId: string): Required<JoinInstructions> {
  const { message = null, url = null } = joinInstructions(store).get(organizationId) ?? {};
  return { message, url };
}
