/*
 * Checks which verdict an address gets from the layers of network rules: own hosts, a person's
 * policy, the organisation's mode and the two allowlists. The cases start from one shared `rules`
 * object and spread it into copies with another policy, mode or sources, so none changes the rules
 * of the next. Expected columns follow the order of the addresses that a test maps over.
 */
import { expect, test } from "vitest";
import type { AccessLevel, EffectiveRestrictionPolicy, NetworkMode } from "@/api/types";
import { parseAllowlist } from "./allowlist";
import { getWebFetchDecision, type WebFetchRules } from "./web-fetch-decision";

const TRUSTED = "https://code.trusted.example/x";
const LISTED = "https://docs.listed.example/x";
const OTHER = "https://other.example:8443/docs/a?b=c";

const rules: WebFetchRules = {
  policy: null,
  networkMode: "trusted_sources",
  orgAllowlist: parseAllowlist("*.listed.example"),
  trustedSources: parseAllowlist("*.trusted.example"),
  ownHosts: ["korvel.example"],
};

/**
 * A list of actions becomes objects whose `type` the decision compares; a single level passes
 * through.
 */
function access(level: AccessLevel) {
  return { value: Array.isArray(level) ? level.map((type) => ({ type, label: type })) : level };
}

/**
 * The level goes on the network system itself, each pattern on an override below it. As that
 * system is always present, `default_access` is never reached.
 */
function policy(level: AccessLevel, patterns: Record<string, AccessLevel> = {}): EffectiveRestrictionPolicy {
  return {
    default_access: { value: "no_access" },
    system_overrides: [
      {
        key: "network",
        label: "Network",
        access: access(level),
        resource_overrides: Object.entries(patterns).map(([resource_id, own]) => ({
          resource_type: "url",
          resource_id,
          access: access(own),
        })),
      },
    ],
  };
}

test.each<[NetworkMode, trusted: string, listed: string, other: string]>([
  ["allow_all", "allowed", "allowed", "allowed"],
  ["block_all", "blocked_by_org_network_off", "blocked_by_org_network_off", "blocked_by_org_network_off"],
  ["manual", "blocked_by_org_allowlist", "allowed", "blocked_by_org_allowlist"],
  ["trusted_sources", "allowed", "allowed", "blocked_by_org_allowlist"],
])("the organisation's mode %s decides where no policy does", (networkMode, ...expected) => {
  const decide = (address: string, own: EffectiveRestrictionPolicy | null) =>
    getWebFetchDecision(address, { ...rules, networkMode, policy: own });
  expect([TRUSTED, LISTED, OTHER].map((address) => decide(address, null))).toEqual(expected);
  // `org_default` must hand over to the mode just as a missing policy does.
  expect([TRUSTED, LISTED, OTHER].map((address) => decide(address, policy("org_default")))).toEqual(expected);
});

test.each<[AccessLevel, trusted: string, other: string]>([
  ["full_access", "allowed", "allowed"],
  ["read_only", "allowed", "allowed"],
  ["trusted_sources", "allowed", "blocked_by_policy"],
  ["no_access", "blocked_by_policy", "blocked_by_policy"],
  [["web_fetch"], "allowed", "allowed"],
  [["sandbox_network"], "blocked_by_policy", "blocked_by_policy"],
  [[], "blocked_by_policy", "blocked_by_policy"],
])("a policy with %j comes before the organisation's mode", (level, ...expected) => {
  // With the network off, asking the mode would give `blocked_by_org_network_off`, so any other
  // verdict shows that the policy decided.
  const own = { ...rules, networkMode: "block_all", policy: policy(level) } as const;
  expect([TRUSTED, OTHER].map((address) => getWebFetchDecision(address, own))).toEqual(expected);
});

test.each([
  ["https://other.example/docs/*", "allowed"],
  ["*.example", "allowed"],
  ["other.example:8443", "allowed"],
  ["http://other.example/*", "blocked_by_policy"],
  ["other.example/docs", "blocked_by_policy"],
  ["*other.example/*/a?b=*c*c", "blocked_by_policy"],
  ["*other.example/*/a?b=*c", "allowed"],
])("the pattern %s leaves a policy %s", (pattern, expected) => {
  // Without a match the network's `no_access` holds, so `allowed` means that the pattern fits
  // OTHER. `*c*c` needs two c's after `b=`, where the address has one.
  const own = { ...rules, policy: policy("no_access", { [pattern]: "full_access" }) };
  expect(getWebFetchDecision(OTHER, own)).toBe(expected);
});

test.each<[AccessLevel, string]>([
  ["full_access", "allowed"],
  ["read_only", "blocked_by_policy"],
  [["web_fetch"], "blocked_by_policy"],
  [["sandbox_network"], "allowed"],
])("a policy with %j leaves the network of commands %s", (level, expected) => {
  expect(getWebFetchDecision(OTHER, { ...rules, policy: policy(level) }, "sandbox_network")).toBe(expected);
});

test("the longest pattern wins", () => {
  const patterns = { "other.example": "full_access", "other.example/docs/*": "no_access" } as const;
  // Both patterns fit OTHER, with 13 and 20 characters. The shorter comes first and grants access,
  // as the network does, so only the longer can block.
  const own = { ...rules, policy: policy("full_access", patterns) };
  expect(getWebFetchDecision(OTHER, own)).toBe("blocked_by_policy");
});

test("no decision without trusted sources where it takes them, nor for what nobody fetches", () => {
  const waiting = { ...rules, trustedSources: null };
  // OTHER isn't on the organisation's list, so its answer waits for the sources; LISTED is settled
  // before they are needed.
  expect(getWebFetchDecision(OTHER, waiting)).toBeNull();
  expect(getWebFetchDecision(LISTED, waiting)).toBe("allowed");
  expect(getWebFetchDecision("mailto:ana@northwind.example", rules)).toBeNull();
  // Unparsable text is refused before its protocol matters, whereas `mailto:` parses and gets
  // null.
  expect(getWebFetchDecision("nonsense", rules)).toBe("blocked_by_policy");
  expect(getWebFetchDecision("https://korvel.example/m/1", { ...rules, networkMode: "block_all" })).toBe(
    "allowed",
  );
});
