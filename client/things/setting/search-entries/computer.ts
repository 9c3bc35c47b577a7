/*
 * Holds the texts and search words of the computer setting, whose id also yields the anchor that
 * links to it use.
 */
import type { SettingsSearchEntry } from "./settings-search-entry";

export const computerSettingsSearchEntries = {
  persistDisk: {
    id: "computer.persist-disk",
    label: "Persist disk between sessions",
    description:
      "Save and restore the sandbox filesystem between sessions. When disabled, each session starts with a fresh disk.",
    keywords: ["sandbox", "filesystem", "storage"],
  },
} satisfies Record<string, SettingsSearchEntry>;
