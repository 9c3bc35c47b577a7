/*
 * Registers one system-wide accelerator, remembers whether it is held and reports that as a
 * status. updateShortcutSettings stores the changes and then syncs: the old keys are released, the
 * new ones tried and the status emitted. Settings and the feature switch are read on each call,
 * but a change made elsewhere reaches the keys only when syncShortcutRegistration runs.
 */
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { ShortcutSettings, ShortcutStatus } from "@/shared/bridge/payloads/shortcuts";

export interface GlobalAskShortcutOptions {
  readonly platform: Pick<Platform, "system" | "shortcuts">;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly isFeatureEnabled: () => boolean;
  /** What the keys do. */
  readonly run: () => void;
  readonly emitStatusChanged: (status: ShortcutStatus) => void;
}

/** The keys that open quick ask from every program. They are registered only while they do something. */
export class GlobalAskShortcut {
  readonly #options: GlobalAskShortcutOptions;
  /**
   * The accelerator held now, or undefined. It can differ from the setting until the next sync.
   */
  #registeredAccelerator: string | undefined;
  #registrationError: string | null = null;

  constructor(options: GlobalAskShortcutOptions) {
    this.#options = options;
  }

  isSupported(): boolean {
    return this.#options.platform.system.name !== "linux";
  }

  getShortcutStatus(): ShortcutStatus {
    const { settings, isFeatureEnabled } = this.#options;
    return {
      enabled: settings.getSetting("globalAskShortcutEnabled"),
      accelerator: this.#accelerator(),
      supported: this.isSupported(),
      featureEnabled: isFeatureEnabled(),
      registered: this.#registeredAccelerator !== undefined,
      registrationError: this.#registrationError,
    };
  }

  updateShortcutSettings({ enabled, accelerator }: ShortcutSettings): ShortcutStatus {
    const { settings } = this.#options;
    // Compared with undefined, so that false is stored too.
    if (enabled !== undefined) settings.setSetting("globalAskShortcutEnabled", enabled);
    if (accelerator !== undefined) {
      settings.setSetting("globalAskShortcutAccelerator", normalAccelerator(accelerator));
    }
    this.syncShortcutRegistration();
    return this.getShortcutStatus();
  }

  /** Registers the keys anew, as settings and features have them by now. */
  syncShortcutRegistration(): void {
    // Has to come first: #register would otherwise find our own keys taken and report them as used
    // by another shortcut.
    this.unregisterShortcut();
    this.#registrationError = this.#register() ?? null;
    this.#options.emitStatusChanged(this.getShortcutStatus());
  }

  unregisterShortcut(): void {
    if (this.#registeredAccelerator === undefined) return;
    // Uses the remembered accelerator, since the setting may already hold the new one.
    this.#options.platform.shortcuts.unregister(this.#registeredAccelerator);
    this.#registeredAccelerator = undefined;
  }

  /** Answers what the user should know when it fails. */
  #register(): string | undefined {
    const { platform, settings, log, isFeatureEnabled, run } = this.#options;
    const accelerator = this.#accelerator();
    if (!this.isSupported()) return "Global Ask Korvel is only available on macOS and Windows.";
    // Being switched off is no failure: nothing is registered and the error becomes null.
    if (!isFeatureEnabled() || !settings.getSetting("globalAskShortcutEnabled")) return undefined;
    try {
      if (platform.shortcuts.isRegistered(accelerator)) {
        return `${accelerator} is already used by another Korvel shortcut.`;
      }
      // Registering can fail by a false answer or by an exception. Both end as a text for
      // #registrationError and leave #registeredAccelerator undefined.
      if (!platform.shortcuts.register(accelerator, run)) {
        log.warn("Failed to register Global Ask Korvel shortcut", { accelerator });
        return `Could not register ${accelerator}. Another app may already be using it.`;
      }
    } catch (error) {
      log.error("Error registering Global Ask Korvel shortcut", { accelerator, error });
      return (error instanceof Error && error.message) || "Invalid shortcut.";
    }
    // Set after success alone, so unregisterShortcut doesn't release keys that were not taken
    // here.
    this.#registeredAccelerator = accelerator;
    log.info("Registered Global Ask Korvel shortcut", { accelerator });
    return undefined;
  }

  #accelerator(): string {
    const { platform, settings } = this.#options;
    const usual = platform.system.name === "windows" ? "Alt+S" : "Alt+Shift+S";
    // An empty setting counts as none, so storing one brings the usual keys back.
    return settings.getSetting("globalAskShortcutAccelerator") || usual;
  }
}

/** As pages write the keys that they record: " alt + shift+k" is "Alt+Shift+K". */
function normalAccelerator(accelerator: string): string {
  // Empty parts drop out: "alt++s" becomes "Alt+S", and "+" alone becomes an empty setting, for
  // which #accelerator answers the usual keys. Letters after the first keep their case.
  const parts = accelerator.split("+").map((part) => part.trim());
  return parts
    .filter(Boolean)
    .map((part) => part.charAt(0).toUpperCase() + part.slice(1))
    .join("+");
}
