/** Lets the speech-to-text service recognise languages by itself. */
const AUTOMATIC = "multi";

export function isAutoTranscriptionLanguage(code: string | null | undefined): boolean {
  return code === AUTOMATIC;
}

/** The few letters that stand for a language where there is no room for its name. */
export function transcriptionLanguageBadge(code: string | null | undefined): string | null {
  if (!code) return null;
  return isAutoTranscriptionLanguage(code) ? "AUTO" : code.toUpperCase();
}
