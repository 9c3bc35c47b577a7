import type { CalendarEvent } from "@/api/types";

/** Stands for "no folder" in a list of choices. */
export const NO_FOLDER = "__no_folder__";

/** How one person wants one meeting to be treated. */
export interface MeetingPreferences {
  readonly preference_id: string | null;
  readonly mute_notifications: boolean;
  readonly auto_record: boolean;
  /** Null: the person's own language. */
  readonly transcription_language: string | null;
  readonly custom_prompt: string | null;
  readonly folder_id: string | null;
}

export function readMeetingPreferences(event: Pick<CalendarEvent, "user_preferences">): MeetingPreferences {
  const stored = event.user_preferences;
  return {
    preference_id: stored?.preference_id ?? null,
    mute_notifications: stored?.mute_notifications ?? false,
    auto_record: stored?.auto_record ?? false,
    transcription_language: stored?.transcription_language ?? null,
    custom_prompt: stored?.custom_prompt ?? null,
    folder_id: stored?.folder_id ?? null,
  };
}

/** Whether there is something to save: which record holds the preferences doesn't count. */
export function meetingPreferencesDiffer(a: MeetingPreferences, b: MeetingPreferences): boolean {
  return (
    a.mute_notifications !== b.mute_notifications ||
    a.auto_record !== b.auto_record ||
    a.transcription_language !== b.transcription_language ||
    a.custom_prompt !== b.custom_prompt ||
    a.folder_id !== b.folder_id
  );
}
