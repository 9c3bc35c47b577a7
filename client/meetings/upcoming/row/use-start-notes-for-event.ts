/*
 * Opens the user's own notes of an event in one of three ways: it makes a canvas if none of the
 * event's canvases is theirs, starts a recording in place if those notes are already open with a
 * chat, and navigates to them otherwise. Options left out are filled in first, and then go along
 * to the page so that it can act on them. The whole operation passes through run.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "@tanstack/react-router";
import type { CalendarEvent } from "@/api/types";
import { useCurrentCanvas } from "@/client/chat/route/use-current-canvas";
import { apiQueryKey } from "@/client/core/api/query-keys";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { isDesktopApp } from "@/client/core/device/device";
import { useNavigateFromHere } from "@/client/core/navigation/use-navigate-from-here";
import { readMeetingPreferences } from "@/client/core/queries/meeting-preferences";
import { useSession } from "@/client/core/session/session";
import { desktopDownloadUrl } from "@/client/core/ui/desktop-offers";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { showInfoToast } from "@/client/kit/feedback/show-toasts";
import { resolveMeetingFolderId } from "@/client/library/creation/resolve-meeting-folder-id";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";
import { useStartRecording } from "@/client/things/recording/start/use-start-recording";

export interface StartNotesOptions
  extends Pick<MemoNavigationOptions, "focusChatInput" | "initialChatMessage"> {
  /** Unless told otherwise the notes begin with a recording. */
  readonly autoStartRecording?: boolean;
  /** The language set for the event unless told otherwise; null for none. */
  readonly transcriptionLanguage?: string | null;
}

/** Gives the operation that opens the user's own notes of an event, and makes them before if there are none. */
export function useStartNotesForEvent(
  event: CalendarEvent | undefined,
): (options?: StartNotesOptions) => Promise<void> {
  const { user } = useSession();
  const current = useCurrentCanvas();
  const router = useRouter();
  const navigateFromHere = useNavigateFromHere();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const startRecording = useStartRecording();
  const queryClient = useQueryClient();
  const { run } = useOneAtATime();

  // Takes the event as a parameter of its own, so that inside it is known to be there, unlike the
  // hook's argument.
  const open = async (event: CalendarEvent, options: StartNotesOptions) => {
    const { folder_id, transcription_language } = readMeetingPreferences(event);
    // Defaults fill in for undefined only. A language of null stays null, even when the event has
    // one set.
    const { autoStartRecording = true, transcriptionLanguage = transcription_language } = options;
    // The filled-in values come after the spread, so that an explicit undefined among the options
    // can't replace them.
    const pageOptions = { ...options, autoStartRecording, transcriptionLanguage };
    // Called before the first await, so it runs at the time of the click and not after the folder
    // has been looked up.
    const navigate = navigateFromHere();
    const folderId = await resolveMeetingFolderId({ preferredFolderId: folder_id, userId: user?.id });
    if (!isDesktopApp()) offerDesktopApp();

    // Canvases that others made for the same event don't count. Without a user nothing matches,
    // and a new canvas is made.
    const own = event.canvases?.find(({ creator }) => user && creator?.id === user.id);
    if (!own) {
      // The catch ends a failure here, so the events are marked stale and the returned promise
      // resolves either way.
      await createCanvasAndNavigate({
        calendarEventId: event.id,
        calendarEventCalendarId: event.calendar_id,
        folderId,
        navigate,
        ...pageOptions,
      }).catch(() => {
        // The user has been told, and can try again.
      });
      // Who comes back to the event finds its new notes there.
      void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/calendar/events") });
    } else if (autoStartRecording && current.canvas?.id === own.id && current.chatId) {
      // The notes are on the screen already, so the recording starts without a navigation. Without
      // a chat id the branch below is taken instead.
      const { canvas, chatId } = current;
      await startRecording({ canvas, chatId, language: transcriptionLanguage });
    } else {
      // The options are filed under the canvas id in the navigation state, and the entry in the
      // history is replaced rather than added to.
      const page = {
        to: "/m/$canvasId",
        params: { canvasId: own.id },
        replace: true,
        state: { memoNavigationData: { [own.id]: pageOptions } },
      } as const;
      // There the recording begins.
      if (autoStartRecording) await router.navigate(page);
      else await navigate(page);
    }
  };

  // Without an event the operation resolves and does nothing, so callers may use the hook before
  // the event is there.
  return async (options = {}) => {
    if (event) await run(() => open(event, options));
  };
}

/** Browsers don't hear meetings. */
function offerDesktopApp(): void {
  showInfoToast(
    `[Download Korvel app](${desktopDownloadUrl}) to automate notes and action items on your upcoming meeting`,
  );
}
