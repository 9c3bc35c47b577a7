/*
 * Ties a switch row to the host's setting for the mission control locator. The host is asked when
 * the row appears, and a flip shows at once and is sent as a message whose outcome isn't waited
 * for.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";
import { HostSwitchRow } from "./host-switch-row";
import { useHostSetting } from "./use-host-setting";

/** Whether the main window stands out while macOS shows all windows. */
export function MissionControlRow() {
  const locator = useHostSetting(
    () => appBridge.invoke("get-mission-control-locator-enabled"),
    (enabled) => appBridge.send("set-mission-control-locator-enabled", { enabled }),
  );
  return (
    <HostSwitchRow
      setting={entries.missionControl}
      icon="IconBrowserTabs"
      id="mission-control-locator-switch"
      analyticsId="mission-control-locator"
      state={locator}
    />
  );
}
