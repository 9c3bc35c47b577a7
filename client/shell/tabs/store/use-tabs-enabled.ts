import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDesktopApp } from "@/client/core/device/device";

/** Whether this window shows tabs. A browser has tabs of its own. */
export function useTabsEnabled(): boolean {
  return isDesktopApp() && appBridge.windowType === "main-app";
}
