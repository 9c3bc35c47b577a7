/*
 * Renders a language as a select entry whose value is its code, with the description as subtext
 * and the code also ending the analytics id.
 */
import type { TranscriptionLanguage } from "@/api/types";
import { SelectItem } from "@/client/kit/forms/select";

/** One language in a select of transcription languages. */
export function TranscriptionLanguageItem({ language }: { readonly language: TranscriptionLanguage }) {
  const { code, name, description } = language;
  return (
    <SelectItem
      value={code}
      subtext={description}
      analyticsId={`transcription-language-select-item-${code}`}
      analyticsCategory="settings"
    >
      {name}
    </SelectItem>
  );
}
