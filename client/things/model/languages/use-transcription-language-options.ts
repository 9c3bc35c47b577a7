import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { type TranscriptionLanguageOptions, transcriptionLanguageOptions } from "./language-options";

/** The languages that meetings can be transcribed in, and which of them applies to the signed-in user. */
export function useTranscriptionLanguageOptions(value: string | null): TranscriptionLanguageOptions {
  const { transcriptionLanguages } = useFeaturesConfig();
  return transcriptionLanguageOptions(transcriptionLanguages, value, useSession().user);
}
