import type { CurrentUser, TranscriptionLanguage } from "@/api/types";

/** Lets the language be recognised. */
const AUTOMATIC = "multi";

/** Held by selects while no language is chosen. No entry carries it, so none shows as chosen. */
export const NO_LANGUAGE = "org-default";

export interface TranscriptionLanguageOptions {
  readonly transcriptionLanguages: readonly TranscriptionLanguage[];
  readonly placeholder: string | undefined;
  /** The name of the language that applies. */
  readonly label: string;
  readonly defaultLanguageCode: string;
}

export function transcriptionLanguageOptions(
  languages: readonly TranscriptionLanguage[],
  value: string | null,
  user: Pick<CurrentUser, "effective_transcription_language" | "organization"> | null,
): TranscriptionLanguageOptions {
  const nameOf = (code: string | null | undefined) =>
    languages.find((language) => language.code === code)?.name;
  const organizationCode = user?.organization?.default_transcription_language;
  const organizationName = nameOf(organizationCode);
  const automaticName = nameOf(AUTOMATIC);
  return {
    transcriptionLanguages: languages,
    placeholder: organizationName ? `Use organization default (${organizationName})` : automaticName,
    label: nameOf(value) ?? organizationName ?? automaticName ?? "Language",
    defaultLanguageCode: user?.effective_transcription_language || organizationCode || AUTOMATIC,
  };
}
