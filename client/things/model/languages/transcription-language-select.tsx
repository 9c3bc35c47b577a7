/*
 * Renders the transcription languages as a select for settings. The options hook supplies the
 * entries and the text on the trigger, and a picked code goes to onChange. The caller holds the
 * value, so a choice shows only once it comes back as a prop.
 */
import {
  Select,
  SelectContent,
  SelectTrigger,
  type SelectTriggerProps,
  SelectValue,
} from "@/client/kit/forms/select";
import { NO_LANGUAGE } from "./language-options";
import { TranscriptionLanguageItem } from "./transcription-language-item";
import { useTranscriptionLanguageOptions } from "./use-transcription-language-options";

interface TranscriptionLanguageSelectProps
  extends Pick<SelectTriggerProps, "id" | "variant" | "size" | "chevronSize"> {
  /** Null: the organisation's default applies. */
  readonly value: string | null;
  readonly onChange: (code: string) => void;
  readonly disabled?: boolean;
}

/** Chooses the language of transcripts on a settings page. */
export function TranscriptionLanguageSelect({
  value,
  onChange,
  disabled,
  ...trigger
}: TranscriptionLanguageSelectProps) {
  // The trigger shows this label and not the name of a selected entry. With a null value and
  // English as the organization's default, it reads "English" though no entry is selected.
  const { transcriptionLanguages, placeholder, label } = useTranscriptionLanguageOptions(value);
  return (
    <Select
      value={value ?? NO_LANGUAGE}
      onValueChange={(code) => {
        // Only a real code is passed on, as onChange takes no empty value.
        if (code) onChange(code);
      }}
      disabled={disabled}
    >
      <SelectTrigger
        {...trigger}
        analyticsId="transcription-language-select-trigger"
        analyticsCategory="settings"
      >
        <SelectValue placeholder={placeholder}>{label}</SelectValue>
      </SelectTrigger>
      <SelectContent
        className="max-w-80"
        header={
          <p className="border-border border-b px-3 py-2 font-semibold text-muted-foreground text-xs">
            Transcription Language
          </p>
        }
      >
        {transcriptionLanguages.map((language) => (
          <TranscriptionLanguageItem key={language.code} language={language} />
        ))}
      </SelectContent>
    </Select>
  );
}
