import type { Folder, TranscriptionLanguage } from "@/api/types";

interface LanguageChoice {
  /** The language that is set for the event. */
  readonly eventCode: string | null | undefined;
  /** The person's usual language, for events without one. */
  readonly userCode: string | null | undefined;
  readonly languages: readonly TranscriptionLanguage[];
}

export function recordingLanguageLabel({ eventCode, userCode, languages }: LanguageChoice): string {
  const code = eventCode || userCode;
  if (!code) return "Default";
  const name =
    languages.find((language) => language.code === code)?.name ?? languageName(code) ?? code.toUpperCase();
  return eventCode ? name : `Default (${name})`;
}

function languageName(code: string): string | undefined {
  try {
    return new Intl.DisplayNames(["en"], { type: "language", fallback: "none" }).of(code);
  } catch {
    // It isn't written like a language's code.
    return undefined;
  }
}

export function defaultFolderLabel(folderId: string | null, folders: readonly Folder[]): string {
  if (!folderId) return "No folder";
  const folder = folders.find(({ id, type }) => id === folderId && type !== "restricted");
  return folder?.name ?? "Custom folder";
}
