/*
 * Keeps the user's theme choice and carries it to what is drawn around the pages: title bars on
 * Windows, the native theme on macOS, and messages to the windows. The choice is read from the
 * settings once, at construction, and then held in memory, where the other methods look it up.
 * Light or dark is worked out anew at each use, so that "system" follows the system without being
 * stored as a colour.
 */
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, WindowLook } from "@/host/platform/window";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { ThemePreference } from "@/shared/bridge/channels";
import type { AppWindowRegistry } from "./app-window-registry";

const TITLE_BAR_HEIGHT = 40;

/** The sidebar's ground and the icon stroke of the pages' themes; an open dialog's backdrop darkens the ground. */
const TITLE_BARS = {
  light: { background: "#f6f6f4", belowDialog: "#7b7b7a", symbols: "#6a675f" },
  dark: { background: "#111110", belowDialog: "#090908", symbols: "#a3a097" },
} as const;

export interface WindowThemeOptions {
  readonly platform: Pick<Platform, "system" | "theme" | "windows">;
  readonly settings: SettingsStore;
  readonly bridge: HostBridge;
  readonly appWindows: AppWindowRegistry;
}

/** The theme that the user chose, for what the system draws around the pages. */
export class WindowTheme {
  readonly #options: WindowThemeOptions;
  /**
   * Ids of windows whose ground is darkened by an open dialog. As a set, it isn't upset by the
   * same state being reported twice.
   */
  readonly #windowsBelowDialogs = new Set<number>();
  #appTheme: ThemePreference;

  constructor(options: WindowThemeOptions) {
    this.#options = options;
    const stored = options.settings.getSetting("appTheme");
    // Another version may have known more of them.
    this.#appTheme = Object.hasOwn(TITLE_BARS, stored) ? stored : "system";
    options.platform.theme.on("changed", () => {
      if (this.#appTheme === "system") this.#applyEverywhere();
    });
  }

  getResolvedTheme(): "light" | "dark" {
    if (this.#appTheme !== "system") return this.#appTheme;
    return this.#options.platform.theme.systemUsesDarkColors() ? "dark" : "light";
  }

  setAppTheme(theme: ThemePreference): void {
    const { settings, bridge } = this.#options;
    const hasChanged = theme !== this.#appTheme;
    // Set before the calls below, because the native theme and the title bars are both derived
    // from this field.
    this.#appTheme = theme;
    settings.setSetting("appTheme", theme);
    this.applyNativeTheme();
    if (hasChanged) bridge.sendToAllAppWindows("app-theme-preference-changed", { theme });
    // Choosing "dark" twice redraws nothing here, while choosing "system" again applies the
    // system's present colours once more.
    if (hasChanged || theme === "system") this.#applyEverywhere();
  }

  /** macOS draws window frames, menus and dialogs in this theme. */
  applyNativeTheme(): void {
    const { system, theme } = this.#options.platform;
    if (system.name === "macos") theme.setNativeTheme(this.#appTheme);
  }

  setDialogOverlayActive(window: NativeWindow, active: boolean): void {
    if (active) this.#windowsBelowDialogs.add(window.id);
    else this.#windowsBelowDialogs.delete(window.id);
    this.#applyTitleBar(window);
  }

  /**
   * In the dark theme, a window below a dialog gets #090908 instead of #111110, with the same
   * symbols. Without a window, the plain ground is used.
   */
  titleBar(window?: NativeWindow): WindowLook["titleBar"] {
    const { background, belowDialog, symbols } = TITLE_BARS[this.getResolvedTheme()];
    const isBelowDialog = window !== undefined && this.#windowsBelowDialogs.has(window.id);
    return { background: isBelowDialog ? belowDialog : background, symbols, height: TITLE_BAR_HEIGHT };
  }

  #applyEverywhere(): void {
    const { platform, bridge, appWindows } = this.#options;
    for (const window of appWindows.all()) this.#applyTitleBar(window);
    for (const window of platform.windows.all()) {
      // App windows are left out here; setAppTheme sends them the preference itself, not the
      // resolved theme.
      if (appWindows.all().includes(window)) continue;
      bridge.sendToWindow(window, "app-theme-changed", { theme: this.getResolvedTheme() });
    }
  }

  #applyTitleBar(window: NativeWindow): void {
    if (this.#options.platform.system.name !== "windows") return;
    window.setLook({ titleBar: this.titleBar(window) });
  }
}
