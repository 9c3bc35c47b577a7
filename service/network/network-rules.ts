import { parseAllowlist } from "@/shared/network-access/allowlist";
import type { WebFetchRules } from "@/shared/network-access/web-fetch-decision";
import { effectivePolicy } from "../records/effective-restrictions";
import { organizations } from "../records/organizations";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { TRUSTED_SOURCES } from "./trusted-sources";

const trustedSources = parseAllowlist(TRUSTED_SOURCES.join("\n"));

/** Which addresses the assistant and its commands reach for a person at this moment. */
export function networkRules(store: Store, person: Person): WebFetchRules {
  const organization = organizations(store).get(person.organization_id);
  return {
    policy: effectivePolicy(store, person),
    networkMode: organization?.network_mode ?? "trusted_sources",
    orgAllowlist: networkAllowlist(store, person.organization_id),
    trustedSources,
    // It reads canvases with tools of their own, which know whose they are.
    ownHosts: [],
  };
}

/** What an organisation's admins listed as open. */
export function networkAllowlist(store: Store, organizationId: string) {
  return parseAllowlist(organizations(store).get(organizationId)?.allowed_url_patterns);
}
