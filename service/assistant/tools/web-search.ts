/*
 * Offers the model a provider's own web search, held to the domains that the asker's network rules
 * leave open. The rules are reduced to "all", a list of domains or nothing, and `offer` turns that
 * into the arguments of the provider's tool.
 */
import { NETWORK_SYSTEM, type WebFetchRules } from "@/shared/network-access/web-fetch-decision";
import { networkRules } from "../../network/network-rules";
import type { ProviderTool } from "./tool";

const NAME = "web_search";

export const webSearch: ProviderTool = {
  name: NAME,
  offer({ service, asker }, api) {
    const domains = searchedDomains(networkRules(service.store, asker));
    if (!domains || (domains !== "all" && domains.length === 0)) return undefined;
    // For "all" this stays undefined, so `provided` falls back to empty arguments and no domain
    // filter is sent.
    const allowedDomains = domains === "all" ? undefined : [...domains];
    switch (api) {
      case "anthropic_messages":
        return provided("anthropic.web_search_20250305", allowedDomains && { allowedDomains });
      case "openai_responses":
        return provided("openai.web_search", allowedDomains && { filters: { allowedDomains } });
      // One has no search, and the other one searches everywhere and then takes no other tools.
      case "openai_chat_completions":
      case "google_genai":
        return undefined;
    }
  },
};

function provided(id: `${string}.${string}`, args: Record<string, unknown> = {}) {
  return { type: "provider", id, name: NAME, args } as const;
}

/**
 * The domains in which a provider may search, with all hosts under them. Nothing where domains can't say what the rules
 * say.
 */
export function searchedDomains(rules: WebFetchRules): "all" | readonly string[] | undefined {
  const { policy, networkMode, orgAllowlist, trustedSources } = rules;
  const network = policy?.system_overrides?.find(({ key }) => key === NETWORK_SYSTEM);
  if (network?.resource_overrides?.length) return undefined;
  // An override for the network system goes before the default access; with neither, the
  // organization's own mode decides.
  const access = (network?.access ?? policy?.default_access)?.value ?? "org_default";
  // `files.example/public` is left out, not widened to `files.example`. The set drops domains
  // listed twice.
  const domainsOf = (entries: typeof orgAllowlist) => [
    ...new Set(entries.filter(({ pathPrefix }) => !pathPrefix).map(({ domain }) => domain)),
  ];
  if (Array.isArray(access)) return access.some(({ type }) => type === "web_fetch") ? "all" : undefined;
  if (access === "full_access" || access === "read_only") return "all";
  if (access === "trusted_sources") return domainsOf(trustedSources ?? []);
  // Only `org_default` gets past this line, so the network mode can't narrow any access level
  // handled above.
  if (access !== "org_default" || networkMode === "block_all") return undefined;
  if (networkMode === "allow_all") return "all";
  return domainsOf([...orgAllowlist, ...(networkMode === "manual" ? [] : (trustedSources ?? []))]);
}
