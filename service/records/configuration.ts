import type { LlmModelOption, LlmModeOption, TranscriptionLanguage } from "@/api/types";

export const MAX_FILE_SIZE_BYTES = 10 * 1024 * 1024;

export const llmModels: LlmModelOption[] = [
  {
    value: "korvel-swift",
    label: "Swift",
    description: "Answers at once. For short questions and small edits.",
    tier: "light",
    ratings: { intelligence: 3, speed: 5, cost: 1 },
    context_window: 128_000,
  },
  {
    value: "korvel-balanced",
    label: "Balanced",
    description: "Thinks before it writes. For everyday work.",
    tier: "capable",
    default: true,
    ratings: { intelligence: 4, speed: 4, cost: 2 },
    context_window: 200_000,
  },
  {
    value: "korvel-deep",
    label: "Deep",
    description: "Takes its time. For long documents and hard questions.",
    tier: "frontier",
    ratings: { intelligence: 5, speed: 2, cost: 4 },
    context_window: 400_000,
  },
];

/** Models that are gone, and those that took their place. */
export const llmModelReplacements: Readonly<Record<string, string>> = { "korvel-classic": "korvel-balanced" };

export const llmModes: LlmModeOption[] = [
  { value: "auto", label: "Auto" },
  { value: "fast", label: "Fast" },
  { value: "thorough", label: "Thorough" },
];

export const transcriptionLanguages: TranscriptionLanguage[] = [
  { code: "multi", name: "Automatic", description: "Detects the language while people speak" },
  { code: "en", name: "English", description: null },
  { code: "da", name: "Danish", description: null },
  { code: "de", name: "German", description: null },
  { code: "es", name: "Spanish", description: null },
  { code: "fi", name: "Finnish", description: null },
  { code: "fr", name: "French", description: null },
  { code: "it", name: "Italian", description: null },
  { code: "ja", name: "Japanese", description: null },
  { code: "nl", name: "Dutch", description: null },
  { code: "no", name: "Norwegian", description: null },
  { code: "pl", name: "Polish", description: null },
  { code: "pt", name: "Portuguese", description: null },
  { code: "sv", name: "Swedish", description: null },
  { code: "uk", name: "Ukrainian", description: null },
];
