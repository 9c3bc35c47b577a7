import { useQueryClient } from "@tanstack/react-query";
import type { CalendarEventPreferencesUpdate } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { MeetingPreferences } from "@/client/core/queries/meeting-preferences";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** Saves how the user wants a meeting to be treated. It is pending until the lists of events show it. */
export function useSaveMeetingPreferences({ onSaved }: { readonly onSaved: (() => void) | undefined }) {
  const queryClient = useQueryClient();
  return useApiMutation("post", "/calendar/event-preferences", {
    onSuccess: async () => {
      // The desktop host reads the calendar anew then: it shows the cards and begins the recordings.
      appBridge.send("calendar-connected");
      await queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/calendar/events") });
      onSaved?.();
    },
    onError: (error) => showErrorToast(error),
  });
}

/** Instructions without a word and a folder without an id are none. */
export function preferencesUpdate(
  ical_uid: string,
  { custom_prompt, folder_id, ...preferences }: MeetingPreferences,
): CalendarEventPreferencesUpdate {
  const { mute_notifications, auto_record, transcription_language } = preferences;
  return {
    ical_uid,
    mute_notifications,
    auto_record,
    transcription_language,
    custom_prompt: custom_prompt?.trim() ? custom_prompt : null,
    folder_id: folder_id || null,
  };
}
