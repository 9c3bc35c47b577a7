/*
 * Shows a badge in the main window's page while Mission Control is open. Events from the monitor
 * arrive in #hear, which decides whether the badge should be visible, and #show passes the new
 * state over the bridge to the window. The monitor is started only while the setting is on, the
 * system is macOS and a window exists, so ensureMissionControlLocatorMonitor has to be called
 * again once a window is there.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { SystemInfo } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { MissionControlEvent } from "../mission-control/mission-control-events";
import type { MissionControlMonitor } from "../mission-control/mission-control-monitor";

export interface MissionControlLocatorOptions {
  readonly system: SystemInfo;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly monitor: MissionControlMonitor;
  readonly window: () => NativeWindow | undefined;
}

/** The badge that lets the user find the main window among all others in Mission Control. */
export class MissionControlLocator {
  readonly #options: MissionControlLocatorOptions;
  #isEnabled: boolean;
  #isMonitorRegistered = false;
  #isVisible = false;

  constructor(options: MissionControlLocatorOptions) {
    this.#options = options;
    this.#isEnabled = options.settings.getSetting("missionControlLocatorEnabled");
  }

  getMissionControlLocatorUserEnabled(): boolean {
    return this.#isEnabled;
  }

  setMissionControlLocatorUserEnabled(isEnabled: boolean): void {
    // An unchanged value neither writes the setting nor touches the monitor.
    if (isEnabled === this.#isEnabled) return;
    const { settings, log } = this.#options;
    settings.setSetting("missionControlLocatorEnabled", isEnabled);
    this.#isEnabled = isEnabled;
    log.info("Mission Control locator user preference set", { isEnabled });
    if (isEnabled) this.ensureMissionControlLocatorMonitor();
    else this.stopMissionControlLocatorMonitor();
  }

  ensureMissionControlLocatorMonitor(): void {
    const { system, monitor, window } = this.#options;
    if (!this.#isEnabled || system.name !== "macos" || !window() || this.#isMonitorRegistered) return;
    // Stays false when the monitor can't start, so that a later call tries again.
    this.#isMonitorRegistered = monitor.start((event) => this.#hear(event));
  }

  stopMissionControlLocatorMonitor(): void {
    // Comes first, since after the stop no event would arrive to take the badge down.
    this.hide();
    if (!this.#isMonitorRegistered) return;
    const { log, monitor } = this.#options;
    log.info("Stopping Mission Control locator monitor");
    monitor.stop();
    this.#isMonitorRegistered = false;
  }

  hide(): void {
    if (this.#isVisible) this.#show(false);
  }

  #hear(event: MissionControlEvent): void {
    this.#options.log.debug("Mission Control locator event received", { event });
    // The monitor has already stopped itself by then. With the flag cleared, the next ensure call
    // can start it anew; the badge goes too, as for every event but an entry.
    if (event === "mission-control-monitor-failed") this.#isMonitorRegistered = false;
    if (event !== "mission-control-entered") this.hide();
    else if (!this.#isVisible && this.#options.window()?.isVisible()) this.#show(true);
  }

  #show(isVisible: boolean): void {
    this.#isVisible = isVisible;
    const window = this.#options.window();
    if (!window) return;
    this.#options.bridge.sendToWindow(window, "main-window:mission-control-locator-state", { isVisible });
  }
}
