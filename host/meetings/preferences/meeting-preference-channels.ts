/*
 * Connects the pages' get and set channels for meetings to the stored settings. Reads are requests
 * with an answer; writes are one-way messages, so a page that wants to confirm a change has to ask
 * again. Six of the pairs go through the preferences object, while the menu bar pair uses the
 * settings directly and also tells the tray.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { MeetingPreferences } from "./meeting-preferences";

export interface MeetingPreferenceChannelsOptions {
  readonly bridge: HostBridge;
  readonly preferences: MeetingPreferences;
  readonly settings: Pick<SettingsStore, "getSetting" | "setSetting">;
  /** Its title may name the next meeting. */
  readonly menuBarTray: { setMenuBarMeetingsEnabled(enabled: boolean): void };
}

/** Pages read and write what the user wants of meetings. */
export function registerMeetingPreferenceChannels({
  bridge,
  preferences,
  settings,
  menuBarTray,
}: MeetingPreferenceChannelsOptions): void {
  // The getter is passed without its object, which works because it is an arrow function in a
  // field and keeps its own this.
  bridge.handle("get-meeting-detection-enabled", preferences.getMeetingDetectionEnabled);
  bridge.listen("set-meeting-detection-enabled", ({ enabled }) =>
    preferences.setMeetingDetectionEnabled(enabled),
  );
  bridge.handle("get-auto-stop-recordings-enabled", preferences.getAutoStopRecordingsEnabled);
  bridge.listen("set-auto-stop-recordings-enabled", ({ enabled }) =>
    preferences.setAutoStopRecordingsEnabled(enabled),
  );
  // Answers with a new array, so the list that the store returned isn't itself handed to the
  // bridge.
  bridge.handle("get-meeting-detection-excluded-apps", () => [...preferences.getExcludedApps()]);
  bridge.listen("set-meeting-detection-excluded-apps", ({ apps }) => preferences.setExcludedApps(apps));
  bridge.handle("get-auto-record-calendar-events-enabled", preferences.getAutoRecordCalendarEventsEnabled);
  bridge.listen("set-auto-record-calendar-events-enabled", ({ enabled }) =>
    preferences.setAutoRecordCalendarEventsEnabled(enabled),
  );
  bridge.handle("get-auto-record-apps-allowlist", () => [...preferences.getAutoRecordAppsAllowlist()]);
  bridge.listen("set-auto-record-apps-allowlist", ({ apps }) => preferences.setAutoRecordAppsAllowlist(apps));
  bridge.handle("get-show-non-meeting-events", preferences.getShowNonMeetingEvents);
  bridge.listen("set-show-non-meeting-events", ({ enabled }) => preferences.setShowNonMeetingEvents(enabled));

  bridge.handle("get-menu-bar-meetings-enabled", () => settings.getSetting("menuBarMeetingsEnabled"));
  bridge.listen("set-menu-bar-meetings-enabled", ({ enabled }) => {
    // Stored first: if this throws, the tray isn't told of a choice that wouldn't last.
    settings.setSetting("menuBarMeetingsEnabled", enabled);
    menuBarTray.setMenuBarMeetingsEnabled(enabled);
  });
}
