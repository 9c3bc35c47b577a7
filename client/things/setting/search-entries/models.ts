/*
 * Holds the texts by which the model settings are shown and found. A `SettingsRow` given one of
 * these entries takes its name and description from it, unless the caller passes its own, and
 * `SettingsTarget` makes the row's anchor from the id.
 */
import type { SettingsSearchEntry } from "./settings-search-entry";

/**
 * Changing an id changes the anchor too, so an address with the old one no longer reveals the row.
 * Descriptions and keywords may be left out: `availability` has no description, so its row shows
 * none unless it is given a `subTitle`.
 */
export const modelSettingsSearchEntries = {
  defaultModel: {
    id: "models.default-model",
    label: "Default model",
    description: "The model Korvel uses across the organization.\nUsers and automations can override this.",
    keywords: ["llm", "ai"],
  },
  imageModel: {
    id: "models.image-model",
    label: "Image model",
    description: "The model all chats use to generate images.",
    keywords: ["picture"],
  },
  subagentModel: {
    id: "models.subagent-model",
    label: "Subagent model",
    description: "The model used by Korvel's internal subagents (email, documents, Slack, …).",
  },
  highCapacitySubagentModel: {
    id: "models.high-capacity-subagent-model",
    label: "High-capacity subagent model",
    description: "The model used for demanding subagent work such as code review.",
  },
  reset: {
    id: "models.reset",
    label: "Reset to default",
    description: "Clear all model selections above so Korvel uses its defaults.",
  },
  defaultEnabled: {
    id: "models.default-enabled",
    label: "Enable models by default",
    description: "When off, models are disabled unless you explicitly enable them below.",
  },
  availability: {
    id: "models.availability",
    label: "Model availability",
    keywords: ["enable", "disable"],
  },
  customModels: {
    id: "models.custom-models",
    label: "Custom Models (bring your own credentials)",
    description:
      "Models running on your organization’s own provider credentials. This feature is very experimental and available only to select customers.",
    keywords: ["api key", "byok", "endpoint", "provider"],
  },
} satisfies Record<string, SettingsSearchEntry>;
