import type { EffectiveAccess, EffectiveRestrictionPolicy, NetworkMode } from "@/api/types";
import { type AllowlistEntry, isUrlAllowed } from "./allowlist";
import { matchesUrlPattern } from "./url-pattern";

/** The name under which policies list web tools and sandboxes. */
export const NETWORK_SYSTEM = "network";

/** Whether the assistant may read an address on its own, or who keeps it from that. */
export type WebFetchDecision =
  "allowed" | "blocked_by_policy" | "blocked_by_org_network_off" | "blocked_by_org_allowlist";

export interface WebFetchRules {
  /** The policy of the person for whom the assistant works; null where nothing is restricted. */
  readonly policy: EffectiveRestrictionPolicy | null;
  readonly networkMode: NetworkMode;
  readonly orgAllowlist: readonly AllowlistEntry[];
  /** Null while they aren't loaded. */
  readonly trustedSources: readonly AllowlistEntry[] | null;
  /** Korvel's own, which are reached whatever the rules say. */
  readonly ownHosts: readonly string[];
}

/** Reads a page, or lets a command send and read what it likes. */
export type NetworkAction = "web_fetch" | "sandbox_network";

/** Other addresses, such as those of letters and phone calls, are nothing that could be fetched. */
const FETCHED_PROTOCOLS: readonly string[] = ["http:", "https:"];

/**
 * Decides whether the assistant may reach an address. Nothing while the rules aren't loaded, and for addresses that
 * nobody fetches.
 */
export function getWebFetchDecision(
  address: string,
  rules: WebFetchRules,
  action: NetworkAction = "web_fetch",
): WebFetchDecision | null {
  if (!URL.canParse(address)) return "blocked_by_policy";
  if (isUrlAllowed(address, [], rules.ownHosts)) return "allowed";
  const url = new URL(address);
  if (!FETCHED_PROTOCOLS.includes(url.protocol)) return null;

  const access = rules.policy ? networkAccess(rules.policy, url) : "org_default";
  if (Array.isArray(access)) {
    return access.some(({ type }) => type === action) ? "allowed" : "blocked_by_policy";
  }
  switch (access) {
    case "full_access":
      return "allowed";
    case "read_only":
      return action === "web_fetch" ? "allowed" : "blocked_by_policy";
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

/** The access that a policy gives to an address; the longest of the patterns that fit says it most precisely. */
function networkAccess(policy: EffectiveRestrictionPolicy, url: URL): EffectiveAccess["value"] {
  const network = policy.system_overrides?.find(({ key }) => key === NETWORK_SYSTEM);
  const [closest] = (network?.resource_overrides ?? [])
    .filter(({ resource_id }) => matchesUrlPattern(resource_id, url))
    .toSorted((a, b) => b.resource_id.length - a.resource_id.length);
  return ((closest ?? network)?.access ?? policy.default_access).value;
}
