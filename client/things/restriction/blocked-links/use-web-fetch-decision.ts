/*
 * Tells for an address whether web fetch may reach it, for one person and one network mode. The
 * hook loads the person's restriction policy and the trusted sources, then hands both to
 * `sharedDecision` with the organization's allowlist patterns. That returns a function which runs
 * `getWebFetchDecision` against prepared rules. The last such function is kept at module level, so
 * the links on a page share it as long as their inputs are the same.
 */
import { useQuery } from "@tanstack/react-query";
import type { EffectiveRestrictionPolicy, NetworkMode } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { MINUTE_MS } from "@/shared/durations";
import { env } from "@/shared/env/page-env";
import { type AllowlistEntry, parseAllowlist } from "@/shared/network-access/allowlist";
import { getWebFetchDecision, type WebFetchDecision } from "@/shared/network-access/web-fetch-decision";

const POLICY_FRESH_MS = MINUTE_MS;

type Decide = (address: string) => WebFetchDecision | null;

/** Decides for the signed-in person. Nothing until their policy is loaded. */
export function useWebFetchDecision(networkMode: NetworkMode | undefined): Decide | undefined {
  const { user } = useSession();
  // Neither query runs without both a user and a network mode, so the fallback id in the path
  // below isn't requested.
  const enabled = Boolean(user && networkMode);
  const policy = useApiQuery(
    "get",
    "/users/{user_id}/effective_restriction_policy",
    { params: { path: { user_id: user?.id ?? "" } } },
    { enabled, staleTime: POLICY_FRESH_MS },
  );
  const trustedSources = useQuery({
    queryKey: ["network", "trusted-sources"],
    queryFn: readTrustedSources,
    staleTime: Number.POSITIVE_INFINITY,
    enabled,
  });
  // The policy alone is waited for. Trusted sources that are still loading, or that failed, go on
  // as null, and links get decisions in the meantime.
  if (!policy.isSuccess || !networkMode) return undefined;
  const allowlist = user?.organization?.allowed_url_patterns ?? "";
  return sharedDecision(policy.data.data, networkMode, allowlist, trustedSources.data ?? null);
}

async function readTrustedSources({ signal }: { signal: AbortSignal }): Promise<AllowlistEntry[]> {
  const { data, error } = await apiClient.GET("/network/trusted-sources", { signal });
  // Thrown so that the query ends in its error state instead of caching a missing list for good.
  if (error) throw error;
  return parseAllowlist(data.data.join("\n"));
}

type Inputs = readonly [
  policy: EffectiveRestrictionPolicy | null,
  networkMode: NetworkMode,
  allowlist: string,
  trustedSources: readonly AllowlistEntry[] | null,
];

let latest: { readonly inputs: Inputs; readonly decide: Decide } | undefined;

/** A long chat holds hundreds of links: the rules are read for all of them at once. */
function sharedDecision(...inputs: Inputs): Decide {
  // Inputs are compared by identity and in their order, so an equal but newly built policy or
  // source list makes new rules. There is a single slot: two callers with different inputs would
  // replace each other's entry on each call.
  if (latest?.inputs.every((input, index) => input === inputs[index])) return latest.decide;
  const [policy, networkMode, allowlist, trustedSources] = inputs;
  const rules = {
    policy,
    networkMode,
    orgAllowlist: parseAllowlist(allowlist),
    trustedSources,
    ownHosts: ownHosts(),
  };
  const decide: Decide = (address) => getWebFetchDecision(address, rules);
  latest = { inputs, decide };
  return decide;
}

function ownHosts(): string[] {
  return [env.KORVEL_SERVER_BASE_URL, env.KORVEL_WEB_BASE_URL].map((address) => new URL(address).hostname);
}
