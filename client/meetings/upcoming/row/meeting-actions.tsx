/*
 * Offers what can be done with a meeting from its row: draft an agenda, join or take notes, and
 * open its settings. Drafting and recording both go through startNotes with different options, so
 * this component keeps no state of its own. Whether the middle button joins or takes notes depends
 * on whether a meeting link can be resolved from the event.
 */
import type { CalendarEvent } from "@/api/types";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { SplitButton } from "@/client/kit/menus/split-button";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { MeetingLogo } from "@/client/meetings/links/meeting-logo";
import { TranscriptionLanguageField } from "@/client/things/model/languages/transcription-language-menus";
import { resolveMeetingLink } from "@/shared/meetings/meeting-link";
import type { StartNotesOptions } from "./use-start-notes-for-event";

/**
 * Sent word for word as the user's first chat message, so a change here changes what the assistant
 * is asked to do.
 */
const AGENDA_REQUEST =
  "Draft an agenda for this meeting on the canvas. Begin with what the invitation says and what we know of the people who take part, then list the points to talk about and the decisions to make.";

interface MeetingActionsProps {
  readonly event: CalendarEvent;
  /**
   * Goes along with the recording, also when joining by link, though the menu to pick it is only
   * offered where there is no link.
   */
  readonly language: string | null;
  readonly onLanguageChange: (code: string) => void;
  /**
   * Its promise is dropped with void by the handlers below, so nothing here waits for it or
   * handles its failure.
   */
  readonly startNotes: (options: StartNotesOptions) => Promise<void>;
  readonly onOpenEventSettings: () => void;
  readonly hasCanvasContent: boolean;
  readonly isCanvasContentLoading: boolean;
  readonly analyticsCategory: string;
}

export function MeetingActions({
  event,
  language,
  onLanguageChange,
  startNotes,
  onOpenEventSettings,
  hasCanvasContent,
  isCanvasContentLoading,
  analyticsCategory,
}: MeetingActionsProps) {
  const { link, system } = resolveMeetingLink(event);
  // Opens the notes with the request already in the chat and the input focused. Recording stays
  // off, since an agenda is drafted ahead of the meeting.
  const draftAgenda = () =>
    void startNotes({
      autoStartRecording: false,
      focusChatInput: true,
      initialChatMessage: [{ type: "text", text: AGENDA_REQUEST }],
    });
  // Shared by both forms of the middle button. On the join link it runs beside the navigation, so
  // one click opens the meeting and starts the recording.
  const record = () => void startNotes({ autoStartRecording: true, transcriptionLanguage: language });
  // One value both disables the button and explains why; undefined leaves it enabled without a
  // reason.
  const reason = agendaRefusal({ hasCanvasContent, isCanvasContentLoading });
  return (
    <span className="flex items-center gap-1.5">
      <DisabledReason reason={reason}>
        <Button
          variant="outline"
          size="compact"
          disabled={reason !== undefined}
          analyticsId="prep-meeting"
          analyticsCategory={analyticsCategory}
          onClick={draftAgenda}
        >
          Draft agenda
        </Button>
      </DisabledReason>
      {link ? (
        <ExternalLink
          variant="outline"
          size="compact"
          href={link}
          analyticsId="join-meeting"
          analyticsCategory={analyticsCategory}
          onClick={record}
        >
          <MeetingLogo system={system ?? ""} />
          Join
        </ExternalLink>
      ) : (
        <SplitButton
          variant="outline"
          size="compact"
          analyticsId="take-notes-meeting"
          analyticsCategory={analyticsCategory}
          onClick={record}
          menuLabel="Pick transcription language"
          menuAnalyticsId="open-transcription-language-select-before-meeting-take-notes"
          menu={<TranscriptionLanguageField value={language} onChange={onLanguageChange} />}
        >
          <Icon name="IconMicrophone" size={14} />
          Take notes
        </SplitButton>
      )}
      <IconButton
        label="Meeting settings"
        size="iconCompact"
        analyticsId="meeting-event-settings"
        analyticsCategory={analyticsCategory}
        onClick={onOpenEventSettings}
      >
        <Icon name="IconSettingsGear2" className="text-icon-stroke" />
      </IconButton>
    </span>
  );
}

/** Why no agenda can be drafted, if so: the assistant would write over what people have written. */
function agendaRefusal(
  content: Pick<MeetingActionsProps, "hasCanvasContent" | "isCanvasContentLoading">,
): string | undefined {
  // Comes before the loading check, so content that is already known gives the lasting reason even
  // while a check is running.
  if (content.hasCanvasContent) return "Canvas already has content";
  // Refuses while it isn't known yet whether there is content, so a quick click can't start a
  // draft over existing text.
  return content.isCanvasContentLoading ? "Checking canvas content..." : undefined;
}
