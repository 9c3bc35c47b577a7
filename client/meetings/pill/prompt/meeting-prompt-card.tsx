/*
 * Draws the prompt in three parts: a title row with a dismiss button, a middle that names the
 * application or shows an error, and the start button joined to a language menu. It keeps no
 * state: isStarting and error come with the prompt, and what the user does goes out through the
 * callbacks. Both ways of starting end in onStart, the button with the default language and the
 * menu with the one that is picked.
 */
import { LogoMark } from "@/client/core/ui/logo-mark";
import { ButtonGroup } from "@/client/kit/basics/button-group";
import { Button } from "@/client/kit/buttons/button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { TranscriptionLanguageActionMenu } from "@/client/meetings/language/transcription-language-menu";
import type { MeetingPrompt } from "@/shared/bridge/payloads/meetings";

const ANALYTICS_CATEGORY = "transcription-window";
/**
 * Space between the language menu and its trigger, on whose right side it opens.
 */
const MENU_DISTANCE_PX = 12;

interface MeetingPromptCardProps {
  /**
   * While isStarting is set, dismissing, starting and the menu are all disabled, so a second start
   * can't be asked for. An error replaces the application's name but leaves the buttons in place,
   * so the user can try again.
   */
  readonly prompt: MeetingPrompt;
  readonly defaultLanguage: string | null;
  /**
   * Gets null from the start button when there is no default language, so the receiver has to cope
   * with that.
   */
  readonly onStart: (language: string | null) => void;
  readonly onDismiss: () => void;
  /**
   * Called when the mouse is pressed on the upper two rows. The dismiss button stops the press
   * from bubbling, as a click on it would otherwise begin a drag; the lower buttons lie outside
   * those rows.
   */
  readonly onDrag: (press: React.MouseEvent) => void;
}

/** Offers to take notes of a meeting that has begun in another application. Fills the element around it. */
export function MeetingPromptCard({
  prompt: { triggerProcess, isStarting, error },
  defaultLanguage,
  onStart,
  onDismiss,
  onDrag,
}: MeetingPromptCardProps) {
  // A fragment, so the parent has to be a flex column for the middle row to take the height that
  // is left. Long names and errors are cut short there, and the tooltip holds the full text.
  // During a start, the outer span announces the status, and the spinner's own label is unset so
  // that it isn't given twice.
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: windows are moved with the pointer only. */}
      <div className="flex items-center gap-1.5 text-xs" onMouseDown={onDrag}>
        <LogoMark className="size-3.5 shrink-0" />
        <span className="min-w-0 flex-1 truncate font-medium">Take notes?</span>
        <Button
          variant="icon"
          size="fitContent"
          aria-label="Dismiss meeting prompt"
          analyticsId="dismiss-detected-meeting"
          analyticsCategory={ANALYTICS_CATEGORY}
          disabled={isStarting}
          onMouseDown={(event) => event.stopPropagation()}
          onClick={onDismiss}
          className="-m-1 p-1"
        >
          <Icon name="IconCrossSmall" size={14} />
        </Button>
      </div>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: windows are moved with the pointer only. */}
      <div className="flex min-h-0 flex-1 items-center text-xs" onMouseDown={onDrag}>
        {error ? (
          <Tooltip content={error}>
            <p role="alert" className="line-clamp-4 text-destructive">
              {error}
            </p>
          </Tooltip>
        ) : (
          <Tooltip content={`New meeting Canvas · ${triggerProcess.display_name}`}>
            <span className="flex min-w-0 items-center gap-1.5">
              <img src={triggerProcess.logo_url} alt="" draggable={false} className="size-5 shrink-0" />
              <span className="truncate">{triggerProcess.display_name}</span>
            </span>
          </Tooltip>
        )}
      </div>
      <ButtonGroup className="w-full">
        <Button
          size="xs"
          aria-label="Start recording in a new meeting Canvas"
          analyticsId="start-detected-meeting"
          analyticsCategory={ANALYTICS_CATEGORY}
          disabled={isStarting}
          onClick={() => onStart(defaultLanguage)}
          className="flex-1"
        >
          {isStarting ? (
            <span role="status" aria-label="Starting recording">
              <Spinner size="xs" aria-label={undefined} className="text-current" />
            </span>
          ) : (
            "Start"
          )}
        </Button>
        <TranscriptionLanguageActionMenu
          menuTitle="Take notes in"
          onTranscriptionLanguageSelected={onStart}
          currentRecordingLanguage={null}
          defaultTranscriptionLanguage={defaultLanguage}
          variant="primary"
          ariaLabel="Choose recording language"
          disabled={isStarting}
          showTooltip={false}
          contentSide="right"
          contentAlign="end"
          contentSideOffset={MENU_DISTANCE_PX}
          contentClassName="max-h-55"
          className="relative px-1 before:absolute before:inset-y-1 before:left-0 before:w-px before:bg-current before:opacity-25"
        />
      </ButtonGroup>
    </>
  );
}
