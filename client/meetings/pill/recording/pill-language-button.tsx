/*
 * Shows the language of a recording as the trigger of a menu and sends another choice to the host
 * over the bridge. The features store gives the list of languages and the session the user's
 * default. Nothing is stored here, so a choice shows once a new `recording` comes in as a prop.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { transcriptionLanguageBadge } from "@/client/core/features/transcription-languages";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { TranscriptionLanguageValueMenu } from "@/client/meetings/pill/language/transcription-language-menu";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

interface PillLanguageButtonProps {
  readonly recording: RecordingData;
  /** Where there is no room for words. */
  readonly isCompact?: boolean;
  readonly side?: "top" | "right";
}

/** The language of the running recording. Another one makes the host go on with a new recording. */
export function PillLanguageButton({ recording, isCompact = false, side = "top" }: PillLanguageButtonProps) {
  const { transcriptionLanguages } = useFeaturesConfig();
  const defaultLanguage = useSession().user?.effective_transcription_language ?? null;
  // A recording without a language of its own counts as being in the default one: null with the
  // default "da" gives "da". Null remains if the session has no default either.
  const language = recording.language ?? defaultLanguage;
  // Undefined for a code the list lacks; the label then tries the badge and at last the word
  // "Language".
  const name = transcriptionLanguages.find(({ code }) => code === language)?.name;
  return (
    <TranscriptionLanguageValueMenu
      transcriptionLanguage={recording.language}
      currentRecordingLanguage={recording.language}
      defaultTranscriptionLanguage={defaultLanguage}
      onTranscriptionLanguageChange={(code) => {
        // Choosing the language already in force sends nothing, as a message would cost the
        // running recording.
        if (code !== language) appBridge.send("change-transcription-language", { language: code });
      }}
      isRecordingActive
      showTooltip={false}
      ariaLabel="Choose recording language"
      contentSide={side}
      contentAlign={side === "top" ? "start" : "end"}
      className="relative min-w-0 rounded-md font-normal text-secondary-foreground"
      triggerContent={
        <>
          <Icon name="IconGlobus" size={14} className="shrink-0 text-icon-stroke" />
          {!isCompact && (
            <>
              <span className="truncate">{name ?? transcriptionLanguageBadge(language) ?? "Language"}</span>
              <Icon name="IconChevronDownSmall" size={12} className="shrink-0 text-icon-stroke" />
            </>
          )}
        </>
      }
    />
  );
}
