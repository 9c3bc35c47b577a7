/*
 * Gathers the host's meeting settings for the view, each read by its own call and written by its
 * own message. They don't depend on one another here: a late or failed answer leaves only its own
 * value undefined. Which setting needs which is for the view to decide.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { useHostSetting } from "@/client/settings/desktop/host/use-host-setting";

/** How the host notices meetings, and what it does about them. */
export function useMeetingRecordingSettings() {
  const detection = useHostSetting(
    () => appBridge.invoke("get-meeting-detection-enabled"),
    (enabled) => appBridge.send("set-meeting-detection-enabled", { enabled }),
  );
  // The message carries the full list, so a change must pass all the chosen apps and not only the
  // new one.
  const excludedApps = useHostSetting(
    () => appBridge.invoke("get-meeting-detection-excluded-apps"),
    (apps) => appBridge.send("set-meeting-detection-excluded-apps", { apps }),
  );
  const autoStop = useHostSetting(
    () => appBridge.invoke("get-auto-stop-recordings-enabled"),
    (enabled) => appBridge.send("set-auto-stop-recordings-enabled", { enabled }),
  );
  const autoRecordEvents = useHostSetting(
    () => appBridge.invoke("get-auto-record-calendar-events-enabled"),
    (enabled) => appBridge.send("set-auto-record-calendar-events-enabled", { enabled }),
  );
  const autoRecordApps = useHostSetting(
    () => appBridge.invoke("get-auto-record-apps-allowlist"),
    (apps) => appBridge.send("set-auto-record-apps-allowlist", { apps }),
  );
  // The event below uses take and not change: news from the host is shown without being sent back
  // to it, and an answer still on its way no longer counts.
  const nextMeeting = useHostSetting(
    () => appBridge.invoke("get-menu-bar-meetings-enabled"),
    (enabled) => appBridge.send("set-menu-bar-meetings-enabled", { enabled }),
  );
  const eventsWithNoParticipants = useHostSetting(
    () => appBridge.invoke("get-show-non-meeting-events"),
    (enabled) => appBridge.send("set-show-non-meeting-events", { enabled }),
  );
  // The menu of the menu bar's item has the same switch.
  useBridgeEvent("menu-bar-meetings-changed", ({ enabled }) => nextMeeting.take(enabled));

  return {
    detection,
    excludedApps,
    autoStop,
    autoRecordEvents,
    autoRecordApps,
    nextMeeting,
    eventsWithNoParticipants,
  };
}
