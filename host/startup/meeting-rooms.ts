import type { CalendarEvent } from "@/api/types";
import { MeetingDetection, type MeetingDetectionOptions } from "@/host/meetings/detection/meeting-detection";
import type { NotificationType } from "@/host/meetings/notification-window/notification-cards";
import type { NotificationWindow } from "@/host/meetings/notification-window/notification-window";
import type { RecordingNeighbours } from "@/host/meetings/session/recording-neighbours";
import type { TranscriptionManager } from "@/host/meetings/session/transcription-manager";
import { env } from "@/shared/env/host-env";

export interface MeetingRoomsOptions
  extends Omit<MeetingDetectionOptions, "findClosestCalendarEvent" | "notificationWindow" | "recordings"> {
  readonly notificationWindow: NotificationWindow;
  /** Asked late: recordings and these rooms know each other. */
  readonly recordings: () => TranscriptionManager;
}

/** What notices meetings and offers to take their notes. */
export function createMeetingRooms(options: MeetingRoomsOptions) {
  const { notificationWindow, recordings, preferences } = options;
  const findCurrentOrNextCalendarEvent = (): CalendarEvent | undefined => undefined;
  const meetingDetection = new MeetingDetection({ ...options, findClosestCalendarEvent: () => undefined });
  const neighbours: RecordingNeighbours = {
    notificationWindow,
    meetingDetection: {
      markRecordingStartRequested: meetingDetection.markRecordingStartRequested,
      clearRecordingStartRequest: meetingDetection.clearRecordingStartRequest,
      resetAfterRecording() {
        meetingDetection.resetAfterRecording();
        notificationWindow.dismissRecordingNotifications();
      },
    },
    getAutoStopRecordingsEnabled: preferences.getAutoStopRecordingsEnabled,
  };
  return {
    meetingDetection,
    findCurrentOrNextCalendarEvent,
    neighbours,
    /** A card that asked about the recording is an answer when the user puts it away: go on. */
    keepRecording(dismissed: NotificationType) {
      if (dismissed === "recording-will-auto-stop") meetingDetection.cancelAutoStopPostpone();
      if (dismissed !== "should-stop-recording") return;
      const retryMs = env.LONG_RUNNING_RECORDING_RETRY_WARNING_THRESHOLD_SECONDS * 1000;
      recordings().scheduleLongRunningRecordingWarning(retryMs);
    },
  };
}
