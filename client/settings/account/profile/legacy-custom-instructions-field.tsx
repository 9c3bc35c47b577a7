/*
 * Shows instructions that are no longer applied, so that their text can be copied out and then
 * cleared. It appears only while there is such text, and editing hands the whole new text to the
 * parent, which owns it. Once the parent passes back a blank text, the field is gone, and nothing
 * here can bring it up again.
 */
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { Label } from "@/client/kit/forms/label";
import { Textarea } from "@/client/kit/forms/textarea";
import { Icon } from "@/client/kit/icons/icon";
import { SettingsTarget } from "@/client/things/setting/layout/settings-target";
import { profileSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/profile";
import { MAX_STANDING_INSTRUCTIONS_LENGTH } from "@/shared/text-length";

/**
 * Ties the label to the textarea and serves as the textarea's analytics id too.
 */
const FIELD_ID = "user-custom-instructions";

interface LegacyCustomInstructionsFieldProps {
  readonly instructions: string | null | undefined;
  readonly onChange: (instructions: string) => void;
}

/** What somebody once told Korvel about themselves, until they have taken it elsewhere. */
export function LegacyCustomInstructionsField({
  instructions,
  onChange,
}: LegacyCustomInstructionsFieldProps) {
  // Text of nothing but white space counts as cleared, so a single " " hides the field. The
  // trimmed text is used for this test only; the textarea gets the text as it is, or spaces typed
  // at its end would vanish.
  if (!instructions?.trim()) return null;
  return (
    <SettingsTarget setting={entries.customInstructions} className="flex flex-col gap-1 py-4">
      <div className="flex items-center gap-2">
        <Label htmlFor={FIELD_ID}>{entries.customInstructions.label}</Label>
        <Badge variant="warning" size="sm">
          <Icon name="IconTriangleExclamation" />
          Not applied
        </Badge>
      </div>
      <p className="text-pretty text-secondary-foreground text-xs">
        Korvel no longer uses these user instructions. Copy them into a{" "}
        <AppLink
          to="/skills"
          analyticsId="custom-instructions-open-skills"
          analyticsCategory="settings"
          className="font-normal text-xs"
        >
          skill
        </AppLink>{" "}
        to keep using them, then clear this field.
      </p>
      <Textarea
        id={FIELD_ID}
        rows={3}
        value={instructions}
        maxLength={MAX_STANDING_INSTRUCTIONS_LENGTH}
        onChange={(event) => onChange(event.target.value)}
        analyticsId={FIELD_ID}
        analyticsCategory="settings"
        className="mt-2 min-h-[4.75rem]"
      />
    </SettingsTarget>
  );
}
