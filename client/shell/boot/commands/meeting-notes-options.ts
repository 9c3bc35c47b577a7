/*
 * Turns a calendar event into the options for its notes canvas, and opens its online meeting. The
 * two functions don't depend on each other, so notes can be taken without joining.
 */
import type { CalendarEvent } from "@/api/types";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { readMeetingPreferences } from "@/client/core/queries/meeting-preferences";
import { resolveMeetingFolderId } from "@/client/library/creation/resolve-meeting-folder-id";
import type { CanvasCreationOptions } from "@/client/library/creation/use-create-canvas";
import { resolveMeetingLink } from "@/shared/meetings/meeting-link";

type MeetingNotesOptions = CanvasCreationOptions & MemoNavigationOptions;

/** The canvas on which a meeting is recorded, as the event's settings want it. */
export async function meetingNotesOptions(
  event: CalendarEvent | undefined,
  userId: string | undefined,
): Promise<MeetingNotesOptions> {
  // Without an event, the preferences are read from an empty object and the recording still
  // starts, tied to no event.
  const { folder_id, transcription_language } = readMeetingPreferences(event ?? {});
  return {
    calendarEventId: event?.id,
    calendarEventCalendarId: event?.calendar_id,
    folderId: await resolveMeetingFolderId({ preferredFolderId: folder_id, userId }),
    autoStartRecording: true,
    transcriptionLanguage: transcription_language,
  };
}

/** Joins the meeting of an event, if it's held online. */
export function openMeeting(event: CalendarEvent | undefined): void {
  // An event without a link is passed over silently.
  const { link } = resolveMeetingLink(event);
  if (link) window.open(link, "_blank", "noopener,noreferrer");
}
