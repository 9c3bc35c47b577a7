/*
 * Shows the language of a meeting on a button that opens a menu to change it. What was chosen for
 * the meeting comes first, then the user's own language from the session. Both the button and the
 * menu work with the result of that choice.
 */
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { transcriptionLanguageBadge } from "@/client/core/features/transcription-languages";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { FIELD_EDGE_CLASSES } from "@/client/kit/forms/field-edge";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { TranscriptionLanguageField } from "@/client/things/model/languages/transcription-language-menus";

interface MeetingLanguageMenuProps {
  /** Null for the user's own language. */
  readonly value: string | null;
  /**
   * With "en" as the user's own language, picking "en" gives null and picking "de" gives "de". The
   * meeting then holds a code only where it departs from the user's.
   */
  readonly onChange: (code: string | null) => void;
  readonly disabled: boolean;
}

/** Chooses the language in which a meeting is recorded. */
export function MeetingLanguageMenu({ value, onChange, disabled }: MeetingLanguageMenuProps) {
  const { transcriptionLanguages } = useFeaturesConfig();
  const own = useSession().user?.effective_transcription_language ?? null;
  const shown = value ?? own;
  // Undefined if the code isn't among the offered languages or there is none; the button then
  // tries the badge for the code, and last "Language".
  const name = transcriptionLanguages.find(({ code }) => code === shown)?.name;
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        disabled={disabled}
        analyticsId="meeting-settings-language"
        analyticsCategory="meetings-page"
        render={
          <Button
            variant="outline"
            size="sm"
            disabled={disabled}
            className={`w-52 max-w-full justify-between ${FIELD_EDGE_CLASSES}`}
          >
            <span className="truncate">{name ?? transcriptionLanguageBadge(shown) ?? "Language"}</span>
            <Icon name="IconChevronBottom" className="shrink-0 opacity-50" />
          </Button>
        }
      />
      <DropdownMenuContent align="end">
        <TranscriptionLanguageField value={shown} onChange={(code) => onChange(code === own ? null : code)} />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
