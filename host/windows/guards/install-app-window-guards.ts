/*
 * Attaches this folder's guards to one window by registering listeners on it and its page, with
 * the platform, bridge and log each guard needs. It keeps no state of its own and returns nothing,
 * so call it once per window: a second call would register the same listeners twice.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";
import { installCrashRecovery } from "./crash-recovery";
import { installLoadRecovery } from "./load-recovery";
import { installNavigationGuard, installNewWindowGuard } from "./navigation-guard";
import { installRouteWatchdog } from "./route-watchdog";
import { installSpellingContextMenu } from "./spelling-context-menu";
import { installTabKeyForwarding } from "./tab-key-forwarding";

/** What every window that shows the client's main page needs around it. */
export function installAppWindowGuards(
  window: NativeWindow,
  platform: Platform,
  bridge: HostBridge,
  log: Log,
): void {
  installCrashRecovery(window, platform.clock, log);
  installLoadRecovery(window, platform.clock, log);
  installRouteWatchdog(window, platform, bridge, log);
  installNavigationGuard(window, platform, log);
  // Shares its address check with the guard above, but needs the bridge too: one of the client's
  // own addresses becomes an "app-deeplink" message to this window.
  installNewWindowGuard(window, platform, bridge, log);
  installSpellingContextMenu(window, platform.windows);
  installTabKeyForwarding(window);
}
