/*
 * Builds the menu bar tray, the calendar sync and the meeting detection, and ties them to each
 * other and to the recordings. The order matters: the calendar takes the tray, and the detection
 * takes the calendar's event lookup. What recordings need from these rooms is gathered in one
 * neighbours object, which is returned along with the rooms.
 */
import { CalendarSync, type CalendarSyncOptions } from "@/host/meetings/calendar/calendar-sync";
import { MeetingDetection, type MeetingDetectionOptions } from "@/host/meetings/detection/meeting-detection";
import { LanguageDetection } from "@/host/meetings/language/language-detection";
import { MenuBarTray, type MenuBarTrayOptions } from "@/host/meetings/menu-bar/menu-bar-tray";
import type { NotificationType } from "@/host/meetings/notification-window/notification-cards";
import type { NotificationWindow } from "@/host/meetings/notification-window/notification-window";
import type { MeetingPreferences } from "@/host/meetings/preferences/meeting-preferences";
import type { RecordingNeighbours } from "@/host/meetings/session/recording-neighbours";
import type { TranscriptionManager } from "@/host/meetings/session/transcription-manager";
import type { Platform } from "@/host/platform/platform";
import { env } from "@/shared/env/host-env";

/**
 * Joins what the three rooms ask for and leaves out what createMeetingRooms supplies itself: the
 * tray, the event lookup and the way to stop a recording. The detection's own "recordings" is left
 * out too, because it is declared below as a function.
 */
export interface MeetingRoomsOptions
  extends Omit<CalendarSyncOptions, "menuBarTray">,
    Omit<MeetingDetectionOptions, "findClosestCalendarEvent" | "recordings">,
    Omit<MenuBarTrayOptions, "stopRecording"> {
  readonly platform: Platform;
  /**
   * The calendar and the detection each describe the accounts in their own way; the one object
   * given here must satisfy both.
   */
  readonly accounts: CalendarSyncOptions["accounts"] & MeetingDetectionOptions["accounts"];
  readonly bridge: CalendarSyncOptions["bridge"] &
    MenuBarTrayOptions["bridge"] &
    MeetingDetectionOptions["bridge"];
  readonly preferences: MeetingPreferences;
  readonly notificationWindow: NotificationWindow;
  /** Asked late: recordings and these rooms know each other. */
  readonly recordings: () => TranscriptionManager;
}

/** What knows of meetings before anybody records them: the calendar, the microphone and the menu bar. */
export function createMeetingRooms(options: MeetingRoomsOptions) {
  const { notificationWindow, recordings, preferences } = options;
  const menuBarTray = new MenuBarTray({
    ...options,
    // The manager is looked up when a recording is to be stopped and not while the tray is built,
    // when it may not exist yet.
    stopRecording: () => recordings().stopTranscription({ shouldTriggerAgent: true }),
  });
  const calendar = new CalendarSync({ ...options, menuBarTray });
  const { findClosestCalendarEvent } = calendar;
  const meetingDetection = new MeetingDetection({ ...options, findClosestCalendarEvent });
  const neighbours: RecordingNeighbours = {
    menuBarTray,
    notificationWindow,
    meetingDetection: {
      markRecordingStartRequested: meetingDetection.markRecordingStartRequested,
      clearRecordingStartRequest: meetingDetection.clearRecordingStartRequest,
      // One call for both steps: the detection is reset first, then the cards about the recording
      // are dismissed.
      resetAfterRecording() {
        meetingDetection.resetAfterRecording();
        notificationWindow.dismissRecordingNotifications();
      },
    },
    getAutoStopRecordingsEnabled: preferences.getAutoStopRecordingsEnabled,
    languageDetection: new LanguageDetection(),
  };
  return {
    menuBarTray,
    calendar,
    meetingDetection,
    neighbours,
    /** A card that asked about the recording is an answer when the user puts it away: go on. */
    keepRecording(dismissed: NotificationType) {
      if (dismissed === "recording-will-auto-stop") meetingDetection.cancelAutoStopPostpone();
      // Other cards plan nothing. Only putting away the question whether to stop leads to a later
      // warning.
      if (dismissed !== "should-stop-recording") return;
      // The setting counts seconds and the delay is in milliseconds: 600 would become 600000.
      const retryMs = env.LONG_RUNNING_RECORDING_RETRY_WARNING_THRESHOLD_SECONDS * 1000;
      recordings().scheduleLongRunningRecordingWarning(retryMs);
    },
  };
}
