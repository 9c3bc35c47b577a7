import { appBridge } from "@/client/core/bridge/app-bridge";
import { type HostSetting, useHostSetting } from "./use-host-setting";

/** Whether the system starts the client when the user logs in. */
export function useOpenAtLogin(): HostSetting<boolean> {
  return useHostSetting(
    () => appBridge.invoke("get-open-at-login"),
    (openAtLogin) => appBridge.send("set-open-at-login", { openAtLogin }),
  );
}
