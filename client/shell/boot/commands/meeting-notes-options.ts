import type { CalendarEvent } from "@/api/types";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { readMeetingPreferences } from "@/client/core/queries/meeting-preferences";
import { resolveMeetingFolderId } from "@/client/library/creation/resolve-meeting-folder-id";
import type { CanvasCreationOptions } from "@/client/library/creation/use-create-canvas";
import { checkAddress } from "@/shared/address/check-address";
import { resolveMeetingLink } from "@/shared/meetings/meeting-link";

type MeetingNotesOptions = CanvasCreationOptions & MemoNavigationOptions;

/** The canvas on which a meeting is recorded, as the event's settings want it. */
export async function meetingNotesOptions(
  event: CalendarEvent | undefined,
  userId: string | undefined,
): Promise<MeetingNotesOptions> {
  const { folder_id, transcription_language } = readMeetingPreferences(event ?? {});
  return {
    calendarEventId: event?.id,
    calendarEventCalendarId: event?.calendar_id,
    folderId: await resolveMeetingFolderId({ preferredFolderId: folder_id, userId }),
    autoStartRecording: true,
    transcriptionLanguage: transcription_language,
  };
}

/** Joins the meeting of an event, if it's held online. Anybody can send an event: only web pages are opened. */
export function openMeeting(event: CalendarEvent | undefined): void {
  const address = checkAddress(resolveMeetingLink(event).link ?? "");
  if (address?.kind === "web") window.open(address.href, "_blank", "noopener,noreferrer");
}
