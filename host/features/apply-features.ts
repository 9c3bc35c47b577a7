import type { MeetingApp } from "@/api/types";
import type { Log } from "@/host/logging/log";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";

/** The parts of the host that the service can switch. One that is missing in this build is passed over. */
export interface FeatureTargets {
  readonly applicationMenu?: { setStaff(isStaff: boolean): void };
  readonly transcriptionManager?: {
    setSTTProvider(provider: "deepgram"): void;
    setSTTRegion(region: "eu" | "us"): void;
    setAutoLanguageDetectionEnabled(enabled: boolean): void;
    setSuggestStopOnSilenceEnabled(enabled: boolean): void;
    setRecordingConsentNotificationEnabled(enabled: boolean): void;
  };
  readonly transcriptionWindow?: {
    /** Prompts for a meeting in the pill window instead of a notification. */
    setMeetingPromptEnabled(enabled: boolean): void;
    setPillVariant(variant: "horizontal" | "vertical"): void;
  };
  readonly globalAskWindow?: { setFeatureEnabled(enabled: boolean): void };
  readonly notificationWindow?: { setStacked(stacked: boolean): void };
  readonly registerMeetingJoinShortcut?: (enabled: boolean) => void;
  readonly meetingApps?: {
    setProcessAllowList(apps: readonly MeetingApp[]): void;
    resetProcessAllowList(): void;
  };
  readonly desktopNotifications?: { setEnabled(enabled: boolean): void };
  readonly userEventStream?: { setEnabled(enabled: boolean): void };
}

/** Sets every switch of the host as the service has it for the signed-in user. A flag that is missing is off. */
export function applyFeaturesConfig(snapshot: FeaturesConfig, targets: FeatureTargets, log: Log): void {
  const isOn = (handle: string) => snapshot.features[handle] === true;
  const meetingApps = snapshot.config.microphone_activity_processes ?? [];
  const provider = "deepgram";
  const region = isOn("deepgram_eu_endpoint") ? "eu" : "us";
  log.info("IPC: Features config loaded", {
    isStaffUser: isOn("staff"),
    sttProvider: provider,
    deepgramEndpoint: region,
    allowedProcessCount: meetingApps.length,
    globalAskWindowEnabled: isOn("global_ask_korvel_window"),
    stackedNotificationWindowEnabled: isOn("stacked_notification_window"),
    autoLanguageDetectionEnabled: isOn("auto_language_detection"),
    suggestStopOnSilenceEnabled: isOn("suggest_stop_on_silence"),
    recordingConsentNotificationEnabled: isOn("recording_consent_notification"),
  });

  const { transcriptionManager: recordings, transcriptionWindow: pill } = targets;
  targets.applicationMenu?.setStaff(isOn("staff"));
  recordings?.setSTTProvider(provider);
  recordings?.setAutoLanguageDetectionEnabled(isOn("auto_language_detection"));
  recordings?.setSuggestStopOnSilenceEnabled(isOn("suggest_stop_on_silence"));
  recordings?.setRecordingConsentNotificationEnabled(isOn("recording_consent_notification"));
  recordings?.setSTTRegion(region);
  pill?.setMeetingPromptEnabled(isOn("ad_hoc_meeting_pill"));
  pill?.setPillVariant(isOn("unified_recording_pill") ? "horizontal" : "vertical");
  targets.globalAskWindow?.setFeatureEnabled(isOn("global_ask_korvel_window"));
  log.info(`Stacked notification window feature flag set to ${isOn("stacked_notification_window")}`);
  targets.notificationWindow?.setStacked(isOn("stacked_notification_window"));
  targets.registerMeetingJoinShortcut?.(isOn("meeting_join_shortcut"));
  if (meetingApps.length > 0) targets.meetingApps?.setProcessAllowList(meetingApps);
  else targets.meetingApps?.resetProcessAllowList();
  targets.desktopNotifications?.setEnabled(isOn("desktop_notifications"));
  targets.userEventStream?.setEnabled(isOn("desktop_event_stream"));
}
