/*
 * Describes the network settings for rows and search. Two of the entries depend on the
 * organisation's network mode, which the shared setting rules judge, while the other two carry no
 * condition.
 */
import { networkModeAllowsAccess, networkModeHasAllowlist } from "./setting-rules";
import type { SettingsSearchEntry } from "./settings-search-entry";

export const networkSettingsSearchEntries = {
  access: {
    id: "network.access",
    label: "Allow network access",
    description:
      "Enable web tools and sandboxes to access the Internet. You can restrict access to trusted sources and specify your own domain allowlist.",
  },
  allowlist: {
    id: "network.allowlist",
    label: "Domain allowlist",
    description:
      "Choose which domains to allow. Trusted sources includes version control, container registries, package managers, and Google Workspace APIs. This controls which domains can be reached, not what data is sent to them.",
    // Without a user the entry is hidden before the rule is asked. A user without an organisation
    // gets that far, and the rule then receives undefined as the mode.
    isVisible: ({ user }) => user != null && networkModeAllowsAccess(user.organization?.network_mode),
  },
  additionalDomains: {
    id: "network.additional-domains",
    label: "Additional domains to allow",
    keywords: ["allowlist", "whitelist", "url", "website"],
    // Asks a different rule from the entry above, so that this one follows whether the mode has an
    // allowlist, not merely whether it allows access.
    isVisible: ({ user }) => user != null && networkModeHasAllowlist(user.organization?.network_mode),
  },
  egressIps: {
    id: "network.egress-ips",
    label: "Outbound IP addresses",
    description:
      "Requests from Korvel to external services, including integrations, web fetch, and sandboxes, come from these IP addresses. Add them to your firewall allowlist if your services filter traffic by source IP.",
    keywords: ["ip address", "ip allowlist", "firewall", "egress", "static ip", "nat"],
  },
} satisfies Record<string, SettingsSearchEntry>;
