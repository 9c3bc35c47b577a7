/*
 * Binds the general shortcut recorder to the host's shortcut for joining meetings. The api object
 * says how to read the status, hear of changes and save; showing and recording the keys is the
 * recorder's work.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isWindowsUserAgent } from "@/client/core/device/device";
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";
import { ShortcutRecorder } from "./shortcut-recorder";
import type { ShortcutSettingsApi } from "./use-shortcut-settings";

/**
 * Made once for the module, so the recorder gets the same object on every render.
 */
const api: ShortcutSettingsApi = {
  getStatus: () => appBridge.invoke("get-meeting-join-shortcut-status"),
  onStatusChanged: (listener) => appBridge.on("meeting-join-shortcut-status-changed", listener),
  updateSettings: (settings) => appBridge.invoke("set-meeting-join-shortcut-settings", settings),
};

/** The keys that take the notes of the next meeting. */
export function MeetingJoinShortcutRow() {
  return (
    <ShortcutRecorder
      rowId="meeting-join-shortcut"
      setting={entries.meetingJoinShortcut}
      icon="IconVideo"
      defaultAccelerator={isWindowsUserAgent() ? "Control+Alt+J" : "Command+Alt+J"}
      api={api}
    />
  );
}
