/*
 * Hands the meeting objects of the host to five groups of page channels and keeps nothing itself.
 * The recording group and the transcription window group get the same transcription manager, so
 * both act on the same recordings.
 */
import { registerInputDeviceChannels } from "@/host/meetings/bridge/input-device-channels";
import { registerRecordingChannels } from "@/host/meetings/bridge/recording-channels";
import { registerNotificationWindowChannels } from "@/host/meetings/notification-window/notification-window-channels";
import { registerTranscriptionWindowChannels } from "@/host/meetings/pill-window/transcription-window-channels";
import { registerMeetingPreferenceChannels } from "@/host/meetings/preferences/meeting-preference-channels";
import type { Host } from "./create-host";

/** What pages ask of recordings and of the windows that show them. */
export function registerMeetingChannels(host: Host): void {
  // The transcription window is taken from the host and not from parts, whose type offers little
  // more than init and the handling of focus.
  const { platform, parts, settings, appWindows, bridge, mainWindow, transcriptionWindow } = host;
  const { log } = host.logger;
  const { transcriptionManager, menuBarTray } = parts;
  // Passed on below as a bare function, so it must work without being called on the detection
  // object.
  const { markRecordingStartRequested } = host.meetings.meetingDetection;
  registerRecordingChannels({
    ...host.recording,
    bridge,
    log,
    windows: platform.windows,
    appWindows,
    mainWindow,
    transcriptionManager,
    transcriptionWindow,
  });
  registerInputDeviceChannels(bridge, platform.sound);
  registerMeetingPreferenceChannels({
    bridge,
    preferences: host.meetingPreferences,
    settings,
    menuBarTray,
  });
  registerTranscriptionWindowChannels({
    bridge,
    log,
    window: transcriptionWindow,
    mainWindow,
    recordings: transcriptionManager,
    markRecordingStartRequested,
  });
  registerNotificationWindowChannels({
    bridge,
    window: host.notificationWindow,
    markRecordingStartRequested,
  });
}
