/*
 * Answers requests about what ties people to an organisation: domains, directories, sign-on
 * connections, set-up links and the instructions for those who can't join. The handlers look only
 * at the organisation of the person who asks. Reading needs no special role, while whatever
 * changes something, or hands out a set-up link, first checks for an admin. Removing a domain and
 * changing the instructions also leave an audit entry, written after the store has changed.
 */
import { checkAddress } from "@/shared/address/check-address";
import { notFound, ServiceError } from "../contract/service-error";
import { identitySetupAddress } from "../identity/setup-link";
import { recordAuditEvent } from "../records/audit-events";
import {
  directoriesOf,
  domainsOf,
  joinInstructions,
  joinInstructionsOf,
  organizationDomains,
  ssoConnectionsOf,
} from "../records/identity";
import { checkIsAdmin } from "../rights/admins";
import { operations } from "./operations";

/** Of an access link, as the contract has it. */
const LONGEST_ADDRESS = 2000;

/** Who belongs to an organisation, and what vouches for them. */
export const identity = operations({
  listOrganizationDomains: ({ user, store }) => ({
    data: domainsOf(store, user.organization_id).map(withoutOwner),
  }),

  deleteOrganizationDomain({ user, path, store, service }) {
    checkIsAdmin(user, "change the organization");
    const domain = organizationDomains(store).get(path.domain_id);
    // A domain of another organisation gets the same answer as one that doesn't exist, so nobody
    // learns of it by trying ids.
    if (domain?.organization_id !== user.organization_id) throw notFound("Domain");
    organizationDomains(store).remove(domain.id);
    recordAuditEvent(service, "organization_changed", user, {
      changed_fields: ["domains"],
      domain: domain.domain,
    });
    return { data: null };
  },

  listOrganizationDirectories: ({ user, store }) => ({
    data: directoriesOf(store, user.organization_id).map(withoutOwner),
  }),

  listSsoConnections: ({ user, store }) => ({
    data: ssoConnectionsOf(store, user.organization_id).map(withoutOwner),
  }),

  createIdentitySetupLink({ user, body, service }) {
    checkIsAdmin(user, "change the organization");
    return { data: { url: identitySetupAddress(service, user, body.purpose) } };
  },

  getJoinInstructions: ({ user, store }) => ({ data: joinInstructionsOf(store, user.organization_id) }),

  updateJoinInstructions({ user, body, store, service }) {
    checkIsAdmin(user, "change the organization");
    const id = user.organization_id;
    // A field that wasn't sent stays out of the changes, while null or blanks clear it: { url: ""
    // } gives { url: null } and is recorded as "join_url". A bad link throws here, before anything
    // is stored.
    const changes = {
      ...(body.message !== undefined && { message: body.message?.trim() || null }),
      ...(body.url !== undefined && { url: webAddress(body.url ?? "") }),
    };
    // The changes come last so that they win over what is stored, and a request with a url alone
    // keeps the message.
    const { message, url } = joinInstructions(store).put({
      id,
      ...joinInstructionsOf(store, id),
      ...changes,
    });
    recordAuditEvent(service, "organization_changed", user, {
      changed_fields: Object.keys(changes).map((field) => `join_${field}`),
    });
    return { data: { message, url } };
  },
});

function withoutOwner<T extends { readonly organization_id: string }>({ organization_id: _, ...answer }: T) {
  return answer;
}

/** People outside follow the link: it leads to a page on the web, whatever was typed. */
function webAddress(text: string): string | null {
  const typed = text.trim();
  if (!typed) return null;
  const hasScheme = /^[a-z][a-z\d+.-]*:/i.test(typed);
  const address = checkAddress(hasScheme ? typed : `https://${typed}`);
  if (address?.kind !== "web")
    throw new ServiceError(422, "The access link must be the address of a web page");
  // Other letters than the English ones take more room in an address than they did as typed.
  if (address.href.length > LONGEST_ADDRESS) throw new ServiceError(422, "The access link is too long");
  return address.href;
}
