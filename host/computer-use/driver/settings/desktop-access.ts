/*
 * Joins the user's switch for Computer Use with what the system grants, and turns both into the
 * settings the app shows. The switch is read from the store once and then kept in memory, while
 * the system's grants are read anew for each answer. Asking for the screen without getting it
 * leaves a restart pending here and sets two flags of the quit handling. A test picture reported
 * through `noteScreenCapture` can hold back a grant that the system reports, or end the pending
 * restart.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { ComputerUseSettings } from "@/shared/bridge/payloads/computer-use";
import type { ComputerUseAccess, ComputerUsePermission, PermissionStatus } from "./computer-use-access";

export interface DesktopAccessOptions {
  readonly platform: Pick<Platform, "system" | "permissions" | "openOutside">;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: Pick<HostBridge, "sendToAllAppWindows">;
  /** What a restart means to the quit that leads to it. Asked for late: it is built after what it has to stop. */
  readonly restarts: () => PermissionRestarts;
}

/** These are methods of the host's `QuitHandling`. */
export interface PermissionRestarts {
  setPermissionRestart(isRestarting: boolean): void;
  setRelaunchOnShutdown(relaunches: boolean): void;
  restartApplication(): Promise<boolean>;
}

const SETTINGS_PANE = "x-apple.systempreferences:com.apple.preference.security?";
const ACCESSIBILITY_PANE = `${SETTINGS_PANE}Privacy_Accessibility`;
const SCREEN_RECORDING_PANE = `${SETTINGS_PANE}Privacy_ScreenCapture`;

/** The setting "Computer Use", and how far the system's permissions for it have come. */
export class DesktopAccess implements ComputerUseAccess {
  readonly #options: DesktopAccessOptions;
  readonly #listeners = new Set<() => void>();
  /**
   * Undefined until the first read. After that only `setComputerUseEnabled` changes it, so a
   * change made to the store elsewhere goes unnoticed.
   */
  #isEnabled: boolean | undefined;
  #screenCapture: ComputerUseAccess["screenCapture"] = "unchecked";
  /**
   * Lives in memory only, so the restarted client begins without it.
   */
  #isRestartPending = false;

  constructor(options: DesktopAccessOptions) {
    this.#options = options;
  }

  get isRestartPending(): boolean {
    return this.#isRestartPending;
  }

  get screenCapture(): ComputerUseAccess["screenCapture"] {
    return this.#screenCapture;
  }

  isComputerUseEnabled(): boolean {
    const { platform, settings, log } = this.#options;
    if (platform.system.name !== "macos") return false;
    // A read that fails counts as off and is kept like any other, so the error is logged once and
    // not on each question.
    if (this.#isEnabled === undefined) {
      try {
        this.#isEnabled = settings.getSetting("computerUseEnabled") === true;
      } catch (error) {
        log.error("Could not read the Computer Use setting", error);
        this.#isEnabled = false;
      }
    }
    return this.#isEnabled;
  }

  async setComputerUseEnabled(enabled: boolean): Promise<ComputerUseSettings> {
    const { settings, log, bridge } = this.#options;
    // The store comes first: if writing throws, the switch in memory, the restart flags and the
    // listeners stay as they were.
    settings.setSetting("computerUseEnabled", enabled);
    this.#isEnabled = enabled;
    if (enabled) this.checkScreenRecordingAtStart();
    else this.#clearRestart();
    log.info("Computer Use enablement changed", { enabled });
    bridge.sendToAllAppWindows("app-info-header-changed");
    // Told last, so a listener that asks `isComputerUseEnabled` gets the new value.
    for (const listener of this.#listeners) listener();
    return this.getComputerUseSettings();
  }

  addComputerUseChangeListener(listener: () => void): Unsubscribe {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  }

  async getComputerUseSettings(): Promise<ComputerUseSettings> {
    const enabled = this.isComputerUseEnabled();
    // While it is off the system isn't asked at all, and null tells this apart from permissions
    // that are denied.
    if (!enabled) return { enabled, permissions: null };
    const { accessibility, screenRecording } = this.permissionStatus();
    // Once the grant is gone, an earlier picture proves nothing. Without this, a "failed" from
    // before would still hide a grant given later.
    if (!screenRecording) this.#screenCapture = "unchecked";
    // A grant with "unchecked" and no restart pending shows as true, since only a failed picture
    // counts against it. The same grant shows as false after "failed", or while a restart is
    // pending, and then `screenRecordingRestartRequired` is true.
    return {
      enabled,
      permissions: {
        accessibility,
        screenRecording: screenRecording && !this.#isRestartPending && this.#screenCapture !== "failed",
        screenRecordingRestartRequired: this.#isRestartPending,
      },
    };
  }

  permissionStatus(): PermissionStatus {
    const { permissions } = this.#options.platform;
    return {
      accessibility: permissions.systemAccess("accessibility") === "granted",
      screenRecording: permissions.systemAccess("screen") === "granted",
    };
  }

  /** Whether the system grants it by now. Where it doesn't, the page of its settings that does is open. */
  async askFor(permission: ComputerUsePermission, signal: AbortSignal): Promise<boolean> {
    signal.throwIfAborted();
    if (!this.isComputerUseEnabled()) return false;
    return permission === "accessibility" ? this.#askForAccessibility() : this.#askForScreen(signal);
  }

  noteScreenCapture(outcome: "verified" | "failed"): void {
    this.#screenCapture = outcome;
    // A picture that worked shows that the grant is in effect already, so nothing is left to
    // restart for.
    if (outcome === "verified") this.#clearRestart();
  }

  async restartForScreenRecording(): Promise<boolean> {
    const { log, restarts } = this.#options;
    if (!this.#isRestartPending) throw new Error("Screen Recording setup does not need a restart");
    log.info("Restarting to finish Screen Recording setup");
    return restarts().restartApplication();
  }

  checkScreenRecordingAtStart(): void {
    const { platform, restarts } = this.#options;
    if (!this.isComputerUseEnabled() || platform.permissions.systemAccess("screen") === "granted") return;
    // Once the user grants it, the system asks the client to quit and opens it again: it must not stay in the
    // background then.
    restarts().setPermissionRestart(true);
  }

  async #askForAccessibility(): Promise<boolean> {
    const { permissions, openOutside } = this.#options.platform;
    if (await permissions.requestSystemAccess("accessibility")) return true;
    await openOutside(ACCESSIBILITY_PANE);
    return false;
  }

  async #askForScreen(signal: AbortSignal): Promise<boolean> {
    const { platform, restarts } = this.#options;
    // The result of an earlier picture is dropped before asking, so one failure doesn't stick to
    // the next attempt.
    this.#screenCapture = "unchecked";
    const isGranted = await platform.permissions.requestSystemAccess("screen");
    // The system's answer can take a while. After a stop in that time, no flag is set and no
    // settings page opens.
    signal.throwIfAborted();
    if (isGranted) {
      this.#clearRestart();
      return true;
    }
    // These are set before the settings page opens, so they hold by the time the user can grant
    // anything there.
    this.#isRestartPending = true;
    restarts().setPermissionRestart(true);
    restarts().setRelaunchOnShutdown(true);
    await platform.openOutside(SCREEN_RECORDING_PANE);
    signal.throwIfAborted();
    return false;
  }

  /**
   * Also takes back what `checkScreenRecordingAtStart` set, which marks no restart as pending.
   */
  #clearRestart(): void {
    this.#isRestartPending = false;
    this.#options.restarts().setPermissionRestart(false);
    this.#options.restarts().setRelaunchOnShutdown(false);
  }
}
