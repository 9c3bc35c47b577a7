/*
 * Draws the switch for starting at login; reading and writing are left to the hook.
 */
import { appSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/app";
import { HostSwitchRow } from "./host-switch-row";
import { useOpenAtLogin } from "./use-open-at-login";

export function OpenAtLoginRow() {
  return (
    <HostSwitchRow
      setting={entries.openAtLogin}
      icon="IconMacbook"
      id="open-at-login-switch"
      state={useOpenAtLogin()}
    />
  );
}
