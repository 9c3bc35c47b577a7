/*
 * Decides whether a recording's language is worth a badge beside the control that shows it.
 */
import { transcriptionLanguageBadge } from "@/client/core/features/transcription-languages";
import { Badge } from "@/client/kit/basics/badge";

export interface RecordingLanguage {
  readonly currentRecordingLanguage: string | null | undefined;
  readonly defaultTranscriptionLanguage: string | null | undefined;
  readonly showDefaultLanguage?: boolean | undefined;
}

/** The language of a recording. Nothing where it is what people expect. */
export function RecordingLanguageBadge({
  currentRecordingLanguage,
  defaultTranscriptionLanguage,
  showDefaultLanguage = false,
}: RecordingLanguage) {
  // With "de" as both current and default language nothing shows, unless showDefaultLanguage is
  // set. Without a current language nothing shows even then, so callers may get an empty result.
  const isExpected = currentRecordingLanguage === defaultTranscriptionLanguage && !showDefaultLanguage;
  if (!currentRecordingLanguage || isExpected) return null;
  return (
    <Badge variant="ghost" size="xs" rounded="full">
      {transcriptionLanguageBadge(currentRecordingLanguage)}
    </Badge>
  );
}
