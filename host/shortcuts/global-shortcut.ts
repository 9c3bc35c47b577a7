import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { ShortcutSettings, ShortcutStatus } from "@/shared/bridge/payloads/shortcuts";

export interface GlobalShortcutOptions {
  readonly platform: Pick<Platform, "system" | "shortcuts">;
  readonly settings: SettingsStore;
  readonly log: Log;
  /** All of Korvel's global shortcuts: what one gives up, another may be waiting for. */
  readonly siblings: Set<GlobalShortcut>;
  /** What the log calls it. */
  readonly name: string;
  /** Where the user's choices are kept. */
  readonly keys: {
    readonly enabled: "globalAskShortcutEnabled" | "meetingJoinShortcutEnabled";
    readonly accelerator: "globalAskShortcutAccelerator" | "meetingJoinShortcutAccelerator";
  };
  /** Until the user chooses others. */
  readonly usualAccelerator: string;
  /** What the user should know where the system has no such shortcuts. */
  readonly unsupportedText?: string;
  readonly isFeatureEnabled: () => boolean;
  /** What the keys do. */
  readonly run: () => void;
  readonly emitStatusChanged: (status: ShortcutStatus) => void;
}

/** Keys that work in every program. They are registered only while they do something. */
export class GlobalShortcut {
  readonly #options: GlobalShortcutOptions;
  #registeredAccelerator: string | undefined;
  #registrationError: string | null = null;

  constructor(options: GlobalShortcutOptions) {
    this.#options = options;
    options.siblings.add(this);
  }

  isSupported(): boolean {
    return this.#options.platform.system.name !== "linux";
  }

  getShortcutStatus(): ShortcutStatus {
    const { settings, keys, isFeatureEnabled } = this.#options;
    return {
      enabled: settings.getSetting(keys.enabled),
      accelerator: this.#accelerator(),
      supported: this.isSupported(),
      featureEnabled: isFeatureEnabled(),
      registered: this.#registeredAccelerator !== undefined,
      registrationError: this.#registrationError,
    };
  }

  updateShortcutSettings({ enabled, accelerator }: ShortcutSettings): ShortcutStatus {
    const { settings, keys } = this.#options;
    if (enabled !== undefined) settings.setSetting(keys.enabled, enabled);
    if (accelerator !== undefined) settings.setSetting(keys.accelerator, normalAccelerator(accelerator));
    this.syncShortcutRegistration();
    return this.getShortcutStatus();
  }

  /** Registers the keys anew, as settings and features have them by now. */
  syncShortcutRegistration(): void {
    const before = this.#registeredAccelerator;
    this.unregisterShortcut();
    this.#registrationError = this.#register() ?? null;
    this.#options.emitStatusChanged(this.getShortcutStatus());
    if (before === undefined || before === this.#registeredAccelerator) return;
    for (const sibling of this.#options.siblings) {
      if (sibling.#registrationError !== null) sibling.syncShortcutRegistration();
    }
  }

  unregisterShortcut(): void {
    if (this.#registeredAccelerator === undefined) return;
    this.#options.platform.shortcuts.unregister(this.#registeredAccelerator);
    this.#registeredAccelerator = undefined;
  }

  /** Answers what the user should know when it fails. */
  #register(): string | undefined {
    const { platform, settings, log, name, keys, unsupportedText, isFeatureEnabled, run } = this.#options;
    const accelerator = this.#accelerator();
    if (!this.isSupported()) return unsupportedText;
    if (!isFeatureEnabled() || !settings.getSetting(keys.enabled)) return undefined;
    try {
      if (platform.shortcuts.isRegistered(accelerator)) {
        return `${accelerator} is already used by another Korvel shortcut.`;
      }
      if (!platform.shortcuts.register(accelerator, run)) {
        log.warn(`Failed to register ${name} shortcut`, { accelerator });
        return `Could not register ${accelerator}. Another app may already be using it.`;
      }
    } catch (error) {
      log.error(`Error registering ${name} shortcut`, { accelerator, error });
      return (error instanceof Error && error.message) || "Invalid shortcut.";
    }
    this.#registeredAccelerator = accelerator;
    log.info(`Registered ${name} shortcut`, { accelerator });
    return undefined;
  }

  #accelerator(): string {
    const { settings, keys, usualAccelerator } = this.#options;
    return settings.getSetting(keys.accelerator) || usualAccelerator;
  }
}

/** As pages write the keys that they record: " alt + shift+k" is "Alt+Shift+K". */
function normalAccelerator(accelerator: string): string {
  const parts = accelerator.split("+").map((part) => part.trim());
  return parts
    .filter(Boolean)
    .map((part) => part.charAt(0).toUpperCase() + part.slice(1))
    .join("+");
}
