/*
 * Holds the texts, search words and visibility rules of the organization settings in one constant
 * object, keyed by setting. Nearly everything is plain data; when the module loads, the logo's
 * description is put together from the shared upload limit, so the text follows that limit when it
 * changes. A visibility rule is a function that runs later, when isSettingVisible hands it the
 * context of the person and computer. Entries without such a rule pass that check.
 */
import { MAX_FILE_SIZE_BYTES, wholeMegabytes } from "@/shared/files/size-limit";
import type { SettingsSearchEntry } from "./settings-search-entry";

/**
 * `satisfies` checks each entry against SettingsSearchEntry yet keeps the exact keys, so reading a
 * key that isn't here fails to compile. An id also becomes an anchor through settingsAnchorId:
 * "organization.logo" gives "setting-organization.logo", so renaming one breaks links to it.
 */
export const organizationSettingsSearchEntries = {
  name: {
    id: "organization.name",
    label: "Organization name",
  },
  domains: {
    id: "organization.domains",
    label: "Domains",
    keywords: ["verified domains"],
  },
  logo: {
    id: "organization.logo",
    label: "Logo",
    description: `Recommended size 512x512px (JPG or PNG, max ${wholeMegabytes(MAX_FILE_SIZE_BYTES)}MB).`,
    keywords: ["picture", "image"],
  },
  taskTracker: {
    id: "organization.task-tracker",
    label: "Default task tracker",
    description: "Choose which task tracker to use by default for action items.",
  },
  timezone: {
    id: "organization.timezone",
    label: "Default timezone",
    description: "Choose the default timezone for your organization.",
    keywords: ["time zone"],
  },
  instructions: {
    id: "organization.instructions",
    label: "Custom instructions",
    description:
      "These instructions will be respected by the AI when it is working on tasks for your organization. They will be applied to all channels, including Slack and Linear.",
  },
  keyTerms: {
    id: "organization.key-terms",
    label: "Key terms",
    description:
      "Boost recognition of important terms during transcription. Korvel automatically includes attendee names, company name, and event title. Add custom terms like internal jargon, product names, or technical terms.",
    keywords: ["vocabulary"],
  },
  marketplaceApproval: {
    id: "organization.marketplace-approval",
    label: "Require approval for Marketplace listings",
    description:
      "Require an organization admin to approve new Marketplace listings and published updates before they become available. Listings that let installers use the automation's access always require admin approval, even when this is off.",
    keywords: ["automation review", "publication approval", "publish automations", "agent review"],
    // Compared with true, so a flag that is undefined hides the entry just as false does.
    isVisible: ({ features }) => features.agent_templates === true,
  },
  transcriptionLanguage: {
    id: "organization.transcription-language",
    label: "Default transcription language",
    description: "Choose the organization's default language for transcribing meetings.",
  },
  transcriptRetention: {
    id: "organization.transcript-retention",
    label: "Transcript retention period",
    description: "Choose how long transcripts are retained before automatic deletion.",
  },
  deletion: {
    id: "organization.deletion",
    label: "Delete organization",
    description: "Permanently remove your organization and all its data.",
  },
} satisfies Record<string, SettingsSearchEntry>;
