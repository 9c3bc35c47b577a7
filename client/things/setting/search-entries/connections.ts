/*
 * Describes the connector default for rows and search; `satisfies` checks the entry's shape while
 * its key stays known to the compiler.
 */
import type { SettingsSearchEntry } from "./settings-search-entry";

export const connectionSettingsSearchEntries = {
  defaultEnabled: {
    id: "connections.default-enabled",
    label: "Enable connectors by default",
    description: "When off, users can only set up connectors that you explicitly enable below.",
    keywords: ["mcp", "integrations", "apps"],
  },
} satisfies Record<string, SettingsSearchEntry>;
