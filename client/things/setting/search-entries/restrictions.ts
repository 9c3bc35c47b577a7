/*
 * Describes the restriction settings for the organization, its groups and new automations as
 * constant data, with no visibility rules.
 */
import type { SettingsSearchEntry } from "./settings-search-entry";

/**
 * The descriptions state how restrictions combine, so they have to change together with that
 * behaviour; the type check of `satisfies` covers the shape of an entry, not its wording.
 */
export const restrictionSettingsSearchEntries = {
  organization: {
    id: "restrictions.organization",
    label: "Organization restrictions",
    keywords: ["policy", "permissions", "access"],
  },
  groups: {
    id: "restrictions.groups",
    label: "Group restrictions",
    description:
      "Group restrictions override organization restrictions at the same default, app, or resource level. If someone belongs to multiple groups, the most permissive group value wins.",
    keywords: ["policy", "permissions"],
  },
  defaultAgent: {
    id: "restrictions.default-agent",
    label: "Default automation restrictions",
    description:
      "The starting restrictions of each newly created automation, which can then be adjusted by its owner. Changes here don't affect existing automations.",
    keywords: ["policy", "agents"],
  },
} satisfies Record<string, SettingsSearchEntry>;
