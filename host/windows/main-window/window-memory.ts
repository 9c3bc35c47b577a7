/*
 * Writes a window's bounds and maximized state to the settings, and maximizes the window again on
 * request. Each move or resize restarts a single timer, at whose end storeWindowState runs;
 * flushWindowBoundsSave does the same at once. The maximize and unmaximize events write their flag
 * without waiting.
 */
import type { Log } from "@/host/logging/log";
import type { HostClock } from "@/host/platform/platform";
import type { NativeWindow } from "@/host/platform/window";
import type { SettingsStore } from "@/host/settings/settings-store";

/** Dragging a window tells of every step; the file is written once it rests. */
const SAVE_DELAY_MS = 500;

export interface WindowMemoryOptions {
  readonly clock: HostClock;
  readonly settings: SettingsStore;
  readonly log: Log;
}

/** Remembers across runs where a window stood and whether it was maximized. */
export class WindowMemory {
  readonly #window: NativeWindow;
  readonly #options: WindowMemoryOptions;
  /**
   * Does nothing until a save is scheduled, so it can be called without a check.
   */
  #cancelSave = () => {};

  constructor(window: NativeWindow, options: WindowMemoryOptions) {
    this.#window = window;
    this.#options = options;
    const { settings } = options;
    window.on("maximize", () => settings.setSetting("windowWasMaximized", true));
    window.on("unmaximize", () => settings.setSetting("windowWasMaximized", false));
    window.on("move", () => this.scheduleStoreWindowBounds());
    window.on("resize", () => this.scheduleStoreWindowBounds());
    // A timer left running would ask a closed window for its state.
    window.on("closed", () => this.#cancelSave());
  }

  storeWindowState(): void {
    const { settings, log } = this.#options;
    const window = this.#window;
    const isMaximized = window.isMaximized();
    const isFullScreen = window.isFullScreen();
    // In the other states the flag keeps its last value, so quitting from full screen doesn't
    // forget a maximized window.
    if (window.isVisible() && !isFullScreen && !window.isMinimized()) {
      settings.setSetting("windowWasMaximized", isMaximized);
    }
    // Bounds that fill the screen would overwrite the ordinary ones stored before.
    if (isMaximized || isFullScreen) {
      log.debug("Skipping storing window bounds while window is maximized or fullscreen", {
        isMaximized,
        isFullScreen,
      });
      return;
    }
    const bounds = window.bounds();
    log.debug("Storing window bounds", { bounds });
    settings.setSetting("windowBounds", bounds);
  }

  scheduleStoreWindowBounds(): void {
    this.#cancelSave();
    this.#cancelSave = this.#options.clock.after(SAVE_DELAY_MS, () => this.storeWindowState());
  }

  flushWindowBoundsSave(): void {
    // Without this the pending timer would store the same state a second time.
    this.#cancelSave();
    this.storeWindowState();
  }

  restoreMaximizedState(): void {
    const { settings, log } = this.#options;
    if (this.#window.isMaximized() || this.#window.isFullScreen()) return;
    if (!settings.getSetting("windowWasMaximized")) return;
    log.debug("Restoring maximized window state");
    this.#window.maximize();
  }
}
