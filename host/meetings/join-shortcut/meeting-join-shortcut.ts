import type { CalendarEvent } from "@/api/types";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { NotificationWindow } from "@/host/meetings/notification-window/notification-window";
import type { TranscriptionWindow } from "@/host/meetings/pill-window/transcription-window";
import type { Platform } from "@/host/platform/platform";
import type { SettingsStore } from "@/host/settings/settings-store";
import { GlobalShortcut, type GlobalShortcutOptions } from "@/host/shortcuts/global-shortcut";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import type { RecordingData } from "@/shared/bridge/payloads/meetings";

export interface MeetingJoinShortcutOptions {
  readonly platform: Pick<Platform, "application" | "system" | "shortcuts">;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly siblings: GlobalShortcutOptions["siblings"];
  readonly mainWindow: Pick<MainWindow, "ensureExists">;
  readonly notificationWindow: Pick<NotificationWindow, "pressJoinShortcut" | "sendEvent">;
  readonly transcriptionWindow: Pick<TranscriptionWindow, "pressJoinShortcut">;
  readonly recordings: { readonly ongoingRecording: RecordingData | null };
  readonly meetingDetection: {
    isRecordingStartSuppressed(): boolean;
    markRecordingStartRequested(): void;
  };
  readonly findCurrentOrNextCalendarEvent: () => CalendarEvent | undefined;
}

/**
 * The keys that join the meeting at hand from every program and take its notes. The answer switches them on and off as
 * the service has the feature.
 */
export function registerMeetingJoinShortcut(options: MeetingJoinShortcutOptions): (enabled: boolean) => void {
  const { platform, log, bridge, notificationWindow } = options;
  let isFeatureEnabled = false;
  const shortcut = new GlobalShortcut({
    ...options,
    name: "meeting join",
    keys: { enabled: "meetingJoinShortcutEnabled", accelerator: "meetingJoinShortcutAccelerator" },
    usualAccelerator: platform.system.name === "windows" ? "Control+Alt+J" : "Command+Alt+J",
    isFeatureEnabled: () => isFeatureEnabled,
    run: () => void handleMeetingJoinShortcut(options),
    emitStatusChanged(status) {
      bridge.sendToAllAppWindows("meeting-join-shortcut-status-changed", status);
      notificationWindow.sendEvent("meeting-join-shortcut-status-changed", status);
    },
  });
  platform.application.on("quit", () => shortcut.unregisterShortcut());
  bridge.handle("get-meeting-join-shortcut-status", () => shortcut.getShortcutStatus());
  bridge.handle("set-meeting-join-shortcut-settings", ({ enabled, accelerator }) => {
    log.info("Updating meeting join shortcut settings", { enabled, accelerator });
    return shortcut.updateShortcutSettings({ enabled, accelerator });
  });
  return (enabled) => {
    isFeatureEnabled = enabled;
    shortcut.syncShortcutRegistration();
  };
}

/** What the user sees decides: a card, then the question of the pill's window, and only then the calendar. */
async function handleMeetingJoinShortcut(options: MeetingJoinShortcutOptions): Promise<void> {
  const { log, bridge, mainWindow, meetingDetection, recordings } = options;
  if (meetingDetection.isRecordingStartSuppressed()) {
    log.info("Meeting join shortcut ignored: notes are starting");
    return;
  }
  // A card may also lead into the next meeting while this one is recorded.
  if (options.notificationWindow.pressJoinShortcut()) {
    meetingDetection.markRecordingStartRequested();
    return;
  }
  if (recordings.ongoingRecording) {
    log.info("Meeting join shortcut ignored: already recording");
    return;
  }
  meetingDetection.markRecordingStartRequested();
  if (options.transcriptionWindow.pressJoinShortcut()) return;
  const calendarEvent = options.findCurrentOrNextCalendarEvent();
  log.info("Meeting join shortcut starting notes", { calendarEventId: calendarEvent?.id });
  // While the client works in the background there may be no page yet that could start them.
  await mainWindow.ensureExists();
  bridge.sendToPrimaryWindow("start-recording-from-join-shortcut", { calendarEvent });
}
