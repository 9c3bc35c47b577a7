/*
 * Shows the code of a recording's language as a small badge, and shows nothing when that code is
 * missing or equals the default.
 */
import { Badge } from "@/client/kit/basics/badge";

interface RecordingLanguageBadgeProps {
  readonly currentRecordingLanguage: string | null | undefined;
  readonly defaultTranscriptionLanguage: string | null | undefined;
  readonly showDefaultLanguage?: boolean;
}

/** The language of a recording. Nothing where it is what people expect. */
export function RecordingLanguageBadge({
  currentRecordingLanguage,
  defaultTranscriptionLanguage,
  showDefaultLanguage = false,
}: RecordingLanguageBadgeProps) {
  // With "fi" against a default of "en" the badge reads FI; with "en" against "en" it stays away
  // unless showDefaultLanguage is set. That flag lifts only the comparison, so a missing code
  // still renders nothing.
  const isExpected = currentRecordingLanguage === defaultTranscriptionLanguage && !showDefaultLanguage;
  if (!currentRecordingLanguage || isExpected) return null;
  return (
    <Badge variant="ghost" size="xs" rounded="full">
      {transcriptionLanguageBadge(currentRecordingLanguage)}
    </Badge>
  );
}

/** Fits where a name doesn't. */
function transcriptionLanguageBadge(code: string): string {
  return code === "multi" ? "AUTO" : code.toUpperCase();
}
