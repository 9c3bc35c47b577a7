/*
 * Checks how the organization's network mode and an access level from the policy together decide
 * where a provider may search: everywhere, in listed domains or not at all.
 */
import { expect, test } from "vitest";
import type { AccessLevelKey, NetworkMode } from "@/api/types";
import { parseAllowlist } from "@/shared/network-access/allowlist";
import { searchedDomains } from "./web-search";

test.each<[NetworkMode, AccessLevelKey | undefined, "all" | string[] | undefined]>([
  ["allow_all", undefined, "all"],
  ["block_all", undefined, undefined],
  ["manual", undefined, ["listed.example"]],
  ["trusted_sources", "org_default", ["listed.example", "trusted.example"]],
  ["allow_all", "trusted_sources", ["trusted.example"]],
  ["allow_all", "no_access", undefined],
  ["block_all", "full_access", "all"],
])("with the mode %s and the access %s a provider searches %j", (networkMode, access, expected) => {
  // Without an access level the policy is null and the mode decides alone. With `full_access` the
  // last row gets "all" although its mode is `block_all`.
  const value = access && { default_access: { value: access }, system_overrides: [] };
  const rules = {
    policy: value ?? null,
    networkMode,
    // A provider knows no paths: this one would open the whole host.
    orgAllowlist: parseAllowlist("*.listed.example\nfiles.example/public"),
    trustedSources: parseAllowlist("trusted.example"),
    ownHosts: [],
  };
  expect(searchedDomains(rules)).toEqual(expected);
});
