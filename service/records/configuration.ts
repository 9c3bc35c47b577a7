/*
 * Holds two fixed lists of choices, modes and transcription languages, as plain constants without
 * logic.
 */
import type { LlmModeOption, TranscriptionLanguage } from "@/api/types";

export const llmModes: LlmModeOption[] = [
  { value: "auto", label: "Auto" },
  { value: "fast", label: "Fast" },
  { value: "thorough", label: "Thorough" },
];

/**
 * After `multi` and `en` the entries follow the order of their codes, not of their names. The
 * array is one shared, mutable object: sorting it in place would change it for every importer, so
 * copy it first.
 */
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
