import type { AccessLevel, EffectiveRestrictionPolicy, NetworkMode } from "@/api/types";
import { isLevelAccess, NETWORK_SYSTEM } from "@/client/admin/restrictions/policy/access-levels";
import { effectiveAccess } from "@/client/admin/restrictions/policy/restriction-policy";
import { type AllowlistEntry, isUrlAllowed } from "@/client/core/network-access/allowlist";
import { matchesUrlPattern } from "./url-pattern";

/** Whether the assistant may read an address on its own, or who keeps it from that. */
export type WebFetchDecision =
  "allowed" | "blocked_by_policy" | "blocked_by_org_network_off" | "blocked_by_org_allowlist";

export interface WebFetchRules {
  /** Of the signed-in person; null where nothing is restricted. */
  readonly policy: EffectiveRestrictionPolicy | null;
  readonly networkMode: NetworkMode;
  readonly orgAllowlist: readonly AllowlistEntry[];
  /** Null while they aren't loaded. */
  readonly trustedSources: readonly AllowlistEntry[] | null;
}

/** The action that opens an address where a policy lists actions. */
const WEB_FETCH = "web_fetch";

/** Other addresses, such as those of letters and phone calls, are nothing that could be fetched. */
const FETCHED_PROTOCOLS: readonly string[] = ["http:", "https:"];

/** Nothing while the rules that it takes aren't loaded, and for addresses that nobody fetches. */
export function getWebFetchDecision(address: string, rules: WebFetchRules): WebFetchDecision | null {
  if (!URL.canParse(address)) return "blocked_by_policy";
  // Korvel's own hosts are reached whatever the rules say.
  if (isUrlAllowed(address, [])) return "allowed";
  const url = new URL(address);
  if (!FETCHED_PROTOCOLS.includes(url.protocol)) return null;

  const access = rules.policy ? networkAccess(rules.policy, url) : "org_default";
  if (!isLevelAccess(access)) return access.includes(WEB_FETCH) ? "allowed" : "blocked_by_policy";
  switch (access) {
    case "full_access":
    case "read_only":
      return "allowed";
    case "org_default":
      return organizationDecision(address, rules);
    case "trusted_sources":
      return trustedDecision(address, rules, "blocked_by_policy");
    default:
      return "blocked_by_policy";
  }
}

function organizationDecision(address: string, rules: WebFetchRules): WebFetchDecision | null {
  if (rules.networkMode === "allow_all") return "allowed";
  if (rules.networkMode === "block_all") return "blocked_by_org_network_off";
  if (isUrlAllowed(address, rules.orgAllowlist)) return "allowed";
  if (rules.networkMode === "manual") return "blocked_by_org_allowlist";
  return trustedDecision(address, rules, "blocked_by_org_allowlist");
}

function trustedDecision(
  address: string,
  { trustedSources }: WebFetchRules,
  otherwise: WebFetchDecision,
): WebFetchDecision | null {
  if (!trustedSources) return null;
  return isUrlAllowed(address, trustedSources) ? "allowed" : otherwise;
}

/** What a policy says of an address; the longest of the patterns that fit says it most precisely. */
function networkAccess(policy: EffectiveRestrictionPolicy, url: URL): AccessLevel {
  const network = policy.system_overrides?.find(({ key }) => key === NETWORK_SYSTEM);
  const [closest] = (network?.resource_overrides ?? [])
    .filter(({ resource_id }) => matchesUrlPattern(resource_id, url))
    .toSorted((a, b) => b.resource_id.length - a.resource_id.length);
  return effectiveAccess((closest ?? network)?.access ?? policy.default_access);
}
