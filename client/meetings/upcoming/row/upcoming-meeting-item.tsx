/*
 * Turns an event and what is known about it into the parts of an UpcomingEventRow: badges from its
 * preferences, progress and people as trailing content, and the meeting's actions. A click on the
 * row and the actions share one startNotes operation, but the row asks for no recording. The
 * picked language is kept here and goes to the actions along with its setter.
 */
import { useState } from "react";
import type { ActionItem, CalendarEvent } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { readMeetingPreferences } from "@/client/core/queries/meeting-preferences";
import { useSession } from "@/client/core/session/session";
import { ActionItemsProgress } from "@/client/meetings/marks/action-items-progress";
import { ParticipantAvatars } from "@/client/meetings/marks/participant-avatars";
import { collectEventParticipants } from "@/client/meetings/marks/participants";
import { EventPreferenceBadges, type FolderDetails } from "./event-badges";
import { MeetingActions } from "./meeting-actions";
import { UpcomingEventRow } from "./upcoming-event-row";
import { useStartNotesForEvent } from "./use-start-notes-for-event";

export interface UpcomingMeetingItemProps {
  readonly event: CalendarEvent;
  readonly analyticsCategory?: string;
  readonly folderDetailsById: ReadonlyMap<string, FolderDetails>;
  readonly isFocused: boolean;
  readonly onOpenEventSettings: () => void;
  /** Of the event's notes. */
  readonly actionItems: readonly ActionItem[] | undefined;
  /** Something is written on one of the event's canvases. */
  readonly hasCanvasContent: boolean;
  readonly isCanvasContentLoading: boolean;
  readonly showDateTile?: boolean;
}

/** An event to come, from which its notes, its agenda and the meeting itself begin. */
export function UpcomingMeetingItem({
  event,
  analyticsCategory = "meetings-page",
  folderDetailsById,
  isFocused,
  onOpenEventSettings,
  actionItems,
  hasCanvasContent,
  isCanvasContentLoading,
  showDateTile = true,
}: UpcomingMeetingItemProps) {
  const startNotes = useStartNotesForEvent(event);
  const { transcriptionLanguages } = useFeaturesConfig();
  const preferences = readMeetingPreferences(event);
  // The badges get the override flag from the folder id and the details from the map, so a folder
  // that the map lacks still counts as an override, with undefined details.
  const { transcription_language: languageCode, folder_id: folderId } = preferences;
  // The badges show languageCode, the event's own setting. The actions get this language, which
  // can also be the user's or a fresh pick.
  const [language, setLanguage] = useNotesLanguage(languageCode);
  return (
    <UpcomingEventRow
      event={event}
      onOpen={() => void startNotes({ autoStartRecording: false })}
      showDateTile={showDateTile}
      isFocused={isFocused}
      analyticsCategory={analyticsCategory}
      badges={
        <EventPreferenceBadges
          isMutedOverride={preferences.mute_notifications}
          hasAutoRecordOverride={preferences.auto_record}
          languageCode={languageCode}
          languageName={transcriptionLanguages.find(({ code }) => code === languageCode)?.name}
          hasFolderOverride={Boolean(folderId)}
          folderDetails={folderDetailsById.get(folderId ?? "")}
          onClick={onOpenEventSettings}
        />
      }
      trailing={
        <>
          <ActionItemsProgress actionItems={actionItems} />
          <ParticipantAvatars participants={collectEventParticipants(event)} interactive={false} />
        </>
      }
      actions={
        <MeetingActions
          event={event}
          language={language}
          onLanguageChange={setLanguage}
          startNotes={startNotes}
          onOpenEventSettings={onOpenEventSettings}
          hasCanvasContent={hasCanvasContent}
          isCanvasContentLoading={isCanvasContentLoading}
          analyticsCategory={analyticsCategory}
        />
      }
    />
  );
}

/** The language picked for the notes: the event's or else the user's, until another is picked. */
function useNotesLanguage(ofEvent: string | null) {
  const { user } = useSession();
  // An event without a language and a user with "en" give "en"; with neither the result is null.
  const usual = ofEvent ?? user?.effective_transcription_language ?? null;
  // A pick is stored with the usual language it was made against. With "en" as usual and "de"
  // picked, the state is usual "en", language "de". If the usual one then turns to "fr", the pick
  // is dropped and "fr" is used.
  const [choice, setChoice] = useState({ usual, language: usual });
  // Setting state while rendering makes React run the component again before its children, so the
  // outdated language is not painted. On that second pass both sides are equal, which ends the
  // loop.
  if (choice.usual !== usual) setChoice({ usual, language: usual });
  // The current usual language must go in with the pick, or the next render would see a difference
  // and throw the pick away.
  return [choice.language, (language: string) => setChoice({ usual, language })] as const;
}
