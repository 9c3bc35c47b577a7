/*
 * Offers the transcription languages as two dropdown groups that share the options hook and the
 * component for a row's content. One is a radio group that marks the chosen code; the other
 * consists of plain items that hand their code to onChange when clicked. Both find the default
 * language by comparing codes.
 */
import {
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
} from "@/client/kit/menus/dropdown-menu-items";
import { NO_LANGUAGE } from "./language-options";
import { TranscriptionLanguageOption } from "./transcription-language-option";
import { useTranscriptionLanguageOptions } from "./use-transcription-language-options";

interface LanguageMenuProps {
  readonly onChange: (code: string) => void;
  readonly label?: string;
}

interface TranscriptionLanguageFieldProps extends LanguageMenuProps {
  /**
   * Null becomes NO_LANGUAGE, a value no entry carries, so no radio item is marked while the
   * default still shows as such.
   */
  readonly value: string | null;
}

/** The languages in a dropdown menu, the chosen one marked. */
export function TranscriptionLanguageField({
  value,
  onChange,
  label = "Transcription language",
}: TranscriptionLanguageFieldProps) {
  // The default is marked independently of the chosen value, so one entry can be both. If the
  // default code is not in the list, no entry is marked as default.
  const { transcriptionLanguages, defaultLanguageCode } = useTranscriptionLanguageOptions(value);
  return (
    <DropdownMenuGroup className="max-w-60">
      <DropdownMenuLabel>{label}</DropdownMenuLabel>
      <DropdownMenuRadioGroup aria-label={label} value={value ?? NO_LANGUAGE} onValueChange={onChange}>
        {transcriptionLanguages.map(({ code, name, description }) => (
          <DropdownMenuRadioItem key={code} value={code} textValue={name}>
            <TranscriptionLanguageOption
              name={name}
              isDefault={code === defaultLanguageCode}
              description={description}
            />
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
    </DropdownMenuGroup>
  );
}

interface TranscriptionLanguageMenuGroupProps extends LanguageMenuProps {
  /**
   * Goes only into the options hook: no item here is shown as chosen because of it.
   */
  readonly value?: string | null;
}

/** The languages in a dropdown menu whose entries start something. */
export function TranscriptionLanguageMenuGroup({
  value = null,
  onChange,
  label = "Transcription language",
}: TranscriptionLanguageMenuGroupProps) {
  const { transcriptionLanguages, defaultLanguageCode } = useTranscriptionLanguageOptions(value);
  return (
    <DropdownMenuGroup aria-label={label} className="max-w-60">
      <DropdownMenuLabel>{label}</DropdownMenuLabel>
      {transcriptionLanguages.map(({ code, name, description }) => (
        <DropdownMenuItem key={code} textValue={name} onClick={() => onChange(code)}>
          <TranscriptionLanguageOption
            name={name}
            isDefault={code === defaultLanguageCode}
            description={description}
          />
        </DropdownMenuItem>
      ))}
    </DropdownMenuGroup>
  );
}
