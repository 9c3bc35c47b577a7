/*
 * Lets people see and change the language a recording is made in, from the pill itself or from the
 * footer of its panel. It joins the recording's language with the user's default, looks up a name
 * for the label and leaves the list to the menu. A new choice goes to the host as a message, and
 * the label follows when the recording in the props changes.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { transcriptionLanguageBadge } from "@/client/core/features/transcription-languages";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { TranscriptionLanguageValueMenu } from "@/client/meetings/language/transcription-language-menu";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

interface TranscriptionLanguageSelectorProps {
  readonly recording: RecordingData;
  /** Where there is no room for words. */
  readonly isCompact?: boolean;
  /**
   * Goes to the menu together with `onOpenChange` through the rest object; if both are left out,
   * neither prop is handed on.
   */
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
  /**
   * "right" lines the menu up by its end, the other two by its start.
   */
  readonly contentSide?: "top" | "right" | "bottom";
}

/** The language of the running recording. Another one makes the host go on with a new recording. */
export function TranscriptionLanguageSelector({
  recording,
  isCompact = false,
  contentSide = "top",
  ...openState
}: TranscriptionLanguageSelectorProps) {
  const { transcriptionLanguages } = useFeaturesConfig();
  const defaultLanguage = useSession().user?.effective_transcription_language ?? null;
  // What the recording is in effect made in: its own language first, then the default.
  const language = recording.language ?? defaultLanguage;
  const name = transcriptionLanguages.find(({ code }) => code === language)?.name;
  return (
    <TranscriptionLanguageValueMenu
      transcriptionLanguage={recording.language}
      currentRecordingLanguage={recording.language}
      defaultTranscriptionLanguage={defaultLanguage}
      onTranscriptionLanguageChange={(code) => {
        // With no own language and the default "da", picking "da" sends nothing and picking "en"
        // sends "en".
        if (code !== language) appBridge.send("change-transcription-language", { language: code });
      }}
      isRecordingActive
      showTooltip={false}
      ariaLabel="Choose recording language"
      {...openState}
      contentSide={contentSide}
      contentAlign={contentSide === "right" ? "end" : "start"}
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
