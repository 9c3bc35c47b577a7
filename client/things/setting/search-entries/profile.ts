/*
 * Describes the personal settings as constant data: what each is called, how it is explained and
 * which further words find it. The avatar's text takes its size limit from the shared constant
 * when the module loads. Custom instructions are the exception among the entries, as their
 * visibility depends on the signed-in user and is worked out from the context on each check.
 */
import { MAX_FILE_SIZE_BYTES, wholeMegabytes } from "@/shared/files/size-limit";
import { isNonBlankText } from "./setting-rules";
import type { SettingsSearchEntry } from "./settings-search-entry";

/**
 * Ids start with "profile." because other groups have settings of the same name: timezone exists
 * here and for the organization, and equal ids would give two elements the same anchor.
 */
export const profileSettingsSearchEntries = {
  email: { id: "profile.email", label: "Email" },
  avatar: {
    id: "profile.avatar",
    label: "Avatar",
    description: `Max ${wholeMegabytes(MAX_FILE_SIZE_BYTES)}MB.`,
    keywords: ["photo", "picture", "image"],
  },
  firstName: { id: "profile.first-name", label: "First name", keywords: ["given name"] },
  lastName: { id: "profile.last-name", label: "Last name", keywords: ["surname", "family name"] },
  title: { id: "profile.title", label: "Title", keywords: ["job title", "role", "position"] },
  description: {
    id: "profile.description",
    label: "Description",
    description: "Describe yourself for Korvel and other users.",
    keywords: ["about me", "bio"],
  },
  defaultCodingAgent: {
    id: "profile.default-coding-agent",
    label: "Default coding agent",
    description: "Choose which coding agent to use by default.",
    keywords: ["code", "programming"],
  },
  defaultModel: {
    id: "profile.default-model",
    label: "Your default model",
    description: "The model Korvel uses in your chats and automations. Overrides the organization default.",
    keywords: ["llm", "ai"],
  },
  timezone: {
    id: "profile.timezone",
    label: "Timezone",
    description: "Your current timezone.",
    keywords: ["time zone"],
  },
  use24HourClock: {
    id: "profile.24-hour-clock",
    label: "24-hour clock",
    description: "Display times in 24-hour format instead of 12-hour (AM/PM).",
    keywords: ["time format"],
  },
  transcriptionLanguage: {
    id: "profile.transcription-language",
    label: "Transcription language",
    description: "Choose your default language for transcribing meetings.",
    keywords: ["speech", "spoken"],
  },
  supportAccessConsent: {
    id: "profile.support-access-consent",
    label: "Support access consent",
    description: "Grant data access permissions to Korvel's support team. Expires after 30 days.",
    keywords: ["privacy", "help"],
  },
  customInstructions: {
    id: "profile.custom-instructions",
    label: "Custom instructions",
    keywords: ["legacy instructions", "skills"],
    // Shows the entry only to people who already have instructions. A user that is null or
    // undefined yields undefined here, and text of spaces alone is trimmed to nothing, so both
    // hide it.
    isVisible: ({ user }) => isNonBlankText(user?.instructions),
  },
} satisfies Record<string, SettingsSearchEntry>;
