/*
 * Lays out the settings for what the host does about meetings, as switch rows and two lists of
 * apps. One hook supplies all the values; the view only derives from them whether detection is on.
 * That decides whether the calendar recording and excluded apps rows can be used. Since a changed
 * setting counts at once, both follow the detection switch without waiting for the host.
 */
import { HostSwitchRow } from "@/client/settings/desktop/host/host-switch-row";
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";
import { MeetingAppsRow } from "./meeting-apps-row";
import { useMeetingRecordingSettings } from "./use-meeting-recording-settings";

/**
 * For what takes effect only while meetings are noticed; its control looks disabled by itself. It begins undimmed, since
 * the host tells at once.
 */
const DIMMED = "*:first:opacity-50 *:first:transition-opacity *:first:starting:opacity-100";

/** What the host notices of meetings, and what it records by itself. */
export function MeetingRecordingSettings() {
  const settings = useMeetingRecordingSettings();
  // An undefined value counts as off, so the dependent rows are disabled and dimmed until the host
  // has answered, and stay so if it can't.
  const isDetecting = settings.detection.value === true;
  // The list of apps to record gets neither this class nor the disabled state, as it works without
  // detection.
  const dimmed = isDetecting ? undefined : DIMMED;
  return (
    <>
      <HostSwitchRow
        setting={entries.nextMeeting}
        icon="IconCalendar2"
        id="menu-bar-meetings-switch"
        state={settings.nextMeeting}
      />
      <HostSwitchRow
        setting={entries.autoDetectMeetings}
        icon="IconBell2"
        id="meeting-detection-switch"
        state={settings.detection}
      />
      <HostSwitchRow
        setting={entries.autoRecordCalendarEvents}
        icon="IconCalendarCheck"
        id="auto-record-calendar-events-switch"
        state={settings.autoRecordEvents}
        disabled={!isDetecting}
        className={dimmed}
      />
      <MeetingAppsRow
        setting={entries.excludedApps}
        icon="IconWindowCursor"
        state={settings.excludedApps}
        disabled={!isDetecting}
        className={dimmed}
      />
      <MeetingAppsRow setting={entries.autoRecordApps} icon="IconChecklist" state={settings.autoRecordApps} />
      <HostSwitchRow
        setting={entries.autoStopRecordings}
        icon="IconStopwatch"
        id="auto-stop-recordings-switch"
        state={settings.autoStop}
      />
      <HostSwitchRow
        setting={entries.showEventsWithNoParticipants}
        icon="IconPeopleCircle"
        id="show-non-meeting-events-switch"
        state={settings.eventsWithNoParticipants}
      />
    </>
  );
}
