import { appBridge } from "@/client/core/bridge/app-bridge";
import { appSettingsSearchEntries as entries } from "@/client/settings/search-entries/app";
import { HostSwitchRow } from "./host-switch-row";
import { useHostSetting } from "./use-host-value";

export function OpenAtLoginRow() {
  const openAtLogin = useHostSetting(
    () => appBridge.invoke("get-open-at-login"),
    (openAtLogin) => appBridge.send("set-open-at-login", { openAtLogin }),
  );
  return (
    <HostSwitchRow
      setting={entries.openAtLogin}
      icon="IconMacbook"
      id="open-at-login-switch"
      state={openAtLogin}
    />
  );
}
