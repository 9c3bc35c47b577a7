/*
 * Owns the client's main window: creates it on demand, shows and hides it, and turns the user's
 * close into a hide unless the client is quitting. createWindow() is the single place where a
 * window is opened, and it hands back the existing one if there is one. Window events then feed
 * the blur clock, the locator and the bounds memory, while "closed" drops the reference so that
 * the next show() builds a new window. Callers that wait for the page share one boot promise,
 * which the page's "app-did-boot" message settles.
 */
import { randomUUID } from "node:crypto";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { MessageBox, Platform } from "@/host/platform/platform";
import { withinLimit } from "@/host/platform/time-limit";
import type { NativeWindow, Rectangle } from "@/host/platform/window";
import type { SettingsStore } from "@/host/settings/settings-store";
import { env } from "@/shared/env/host-env";
import { appWindowOptions } from "../app-window-options";
import type { AppWindowRegistry, PrimaryWindowOwner } from "../app-window-registry";
import { installAppWindowGuards } from "../guards/install-app-window-guards";
import { MissionControlMonitor } from "../mission-control/mission-control-monitor";
import { WindowTheme } from "../window-theme";
import { BlurClock } from "./blur-clock";
import { MissionControlLocator } from "./mission-control-locator";
import { defaultWindowBounds, usableBounds } from "./window-bounds";
import { WindowMemory } from "./window-memory";

/** A page that has nothing new to draw may never give its picture. Whoever asked for it waits with all they do. */
const CAPTURE_LIMIT_MS = 3000;

export interface MainWindowOptions {
  readonly platform: Platform;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly appWindows: AppWindowRegistry;
  /** Runs when the user closes the window, which only hides it. */
  readonly onClosedByUser?: () => void;
  /**
   * Runs on each show(), also when the window was on the screen already, and before the page has
   * booted.
   */
  readonly onShow?: () => void;
}

/** The one window that is there from start to quit, on the screen or not. */
export class MainWindow implements PrimaryWindowOwner {
  readonly theme: WindowTheme;
  readonly locator: MissionControlLocator;
  readonly blurClock: BlurClock;
  readonly #options: MainWindowOptions;
  #window: NativeWindow | undefined;
  #memory: WindowMemory | undefined;
  /**
   * Set only while somebody waits for a boot. With a window there, undefined is taken as "already
   * booted".
   */
  #bootPromise: Promise<void> | undefined;
  /**
   * Left by hide() or setPendingHideReason() for the next "hide" event, which uses it up.
   */
  #pendingHideReason: string | undefined;
  #isQuitting = false;

  constructor(options: MainWindowOptions) {
    this.#options = options;
    const { platform, log, appWindows } = options;
    this.theme = new WindowTheme(options);
    this.blurClock = new BlurClock(platform.clock, log);
    this.locator = new MissionControlLocator({
      ...options,
      system: platform.system,
      monitor: new MissionControlMonitor(platform, log),
      // A function and not the window itself, because the window is created later and may be
      // replaced.
      window: () => this.#window,
    });
    appWindows.setPrimaryOwner(this);
    this.#followQuit();
  }

  init(): void {
    this.createWindow({ show: false });
    // Nobody awaits it here, but it puts the promise in place, so a later show() or ensureExists()
    // waits for this boot.
    void this.waitForBoot();
  }

  getWindow = () => this.#window;
  isDestroyed = () => this.#window === undefined;
  isVisible = () => this.#window?.isVisible() ?? false;
  isFocused = () => this.#window?.isFocused() ?? false;
  /** Windows that close now do so because the client ends. */
  isQuitting = () => this.#isQuitting;
  getBounds = () => this.#window?.bounds();

  /** Resolves when the page has booted. */
  ensureExists(): Promise<void> {
    if (!this.isDestroyed()) return this.#bootPromise ?? Promise.resolve();
    this.createWindow({ show: false });
    return this.waitForBoot();
  }

  /** On the screen at once. Resolves when the page has booted. */
  show({ inactive = false } = {}): Promise<void> {
    const { platform, log } = this.#options;
    const windowWasDestroyed = this.isDestroyed();
    log.info("Showing app window", {
      inactive,
      windowWasDestroyed,
      currentlyVisible: this.isVisible(),
      currentlyFocused: this.isFocused(),
    });
    if (windowWasDestroyed) log.info("Window was destroyed, recreating", { showInactive: inactive });
    const window = this.createWindow({ show: !inactive });
    this.#memory?.restoreMaximizedState();
    if (inactive) {
      window.showWithoutFocus();
      log.debug("Window shown inactive");
    } else {
      // A minimized window is restored first, then shown.
      if (window.isMinimized()) window.restore();
      window.show();
      platform.application.setDockIconVisible(true);
      log.debug("Window shown active");
    }
    this.#options.onShow?.();
    if (!windowWasDestroyed) return this.#bootPromise ?? Promise.resolve();
    log.debug("Waiting for app-did-boot event");
    return this.waitForBoot();
  }

  hide({ reason = "unspecified" } = {}): void {
    const { log } = this.#options;
    if (!this.#window) {
      log.debug("Window hide called but window is destroyed", { hideReason: reason });
      return;
    }
    // Writes a save that is still waiting for the window to come to rest, so the bounds are stored
    // before it disappears.
    this.#memory?.flushWindowBoundsSave();
    log.info("Hiding app window", {
      wasVisible: this.isVisible(),
      wasFocused: this.isFocused(),
      hideReason: reason,
    });
    // Must be set before the window hides, as the "hide" event reads it to log the cause and to
    // decide about the locator.
    this.#pendingHideReason = reason;
    this.#window.hide();
  }

  setPendingHideReason(reason: string): void {
    this.#pendingHideReason = reason;
  }

  focus(): void {
    this.#window?.focus();
  }

  /** Also takes the focus from another application. */
  forceFocus(): void {
    const { system, application } = this.#options.platform;
    if (system.name === "macos") application.focus({ steal: true });
    if (this.#window?.isMinimized()) this.#window.restore();
    if (system.name === "windows") {
      // Lifting the window above everything and dropping it back at once brings it to the front
      // without pinning it there.
      this.#window?.setLook({ level: "above-everything" });
      this.#window?.setLook({ level: "normal" });
    }
    this.#window?.focus();
  }

  /** Fails with a `TimeoutError` when the page gives no picture. */
  async captureScreenshot(): Promise<Uint8Array> {
    if (!this.#window) throw new Error("Window is destroyed or not initialized");
    const { page } = this.#window;
    const { clock } = this.#options.platform;
    // The whole page, without an area: the window's bounds may hold a title bar too.
    return withinLimit({ clock, ms: CAPTURE_LIMIT_MS }, () => page.capture());
  }

  resize({ animate = false, center = false, ...bounds }: ResizeOptions): void {
    if (!this.#window) return;
    // A side that isn't given keeps its present length. Centring 800 by 600 on a 1920 by 1080
    // display gives x = 560 and y = 240, which replace any x and y passed in.
    const { width, height } = { ...this.#window.bounds(), ...bounds };
    const display = this.#options.platform.displays.primary().bounds;
    const centred = { x: (display.width - width) / 2, y: (display.height - height) / 2 };
    this.#window.setBounds({ ...bounds, ...(center && centred) }, { animate });
  }

  /** Nothing is asked, and nothing answered, while there is no window. */
  async showMessageBox(box: MessageBox): Promise<number | undefined> {
    return this.#window && this.#options.platform.dialogs.showMessage(box, this.#window);
  }

  /** One promise for everybody who waits for the same page. */
  waitForBoot(): Promise<void> {
    this.#bootPromise ??= new Promise((resolve) => {
      const stop = this.#options.bridge.listen("app-did-boot", (_payload, sender) => {
        // Compared with the window of the moment, not the one that was there when waiting began.
        // If a window closes before it has booted, the promise stays pending and the next window's
        // boot resolves it.
        if (sender.window !== this.#window) return;
        this.#options.log.info("App window fully loaded after recreation");
        stop();
        // Cleared so that a window created later gets a promise of its own instead of one already
        // resolved.
        this.#bootPromise = undefined;
        resolve();
      });
    });
    return this.#bootPromise;
  }

  getDefaultWindowBounds(): Rectangle {
    return defaultWindowBounds(this.#options.platform.displays.primary());
  }

  createWindow({ show = true } = {}): NativeWindow {
    const { platform, settings, log, bridge, appWindows } = this.#options;
    // Reset even when the window exists: whoever asks for it after a halted quit gets one that
    // hides on close again.
    this.#isQuitting = false;
    if (this.#window) {
      log.debug("Window already exists, skipping creation");
      return this.#window;
    }
    const saved = settings.getSetting("windowBounds");
    // Saved bounds may be missing or lie on a display that is gone; both lead to the default.
    const bounds = usableBounds(saved, platform.displays) ?? this.getDefaultWindowBounds();
    log.info("Creating new app window", { show, bounds, hasSavedBounds: saved !== undefined });
    this.theme.applyNativeTheme();
    const identity = { clientSessionId: randomUUID() };
    const { name } = platform.system;
    const window = platform.windows.open(appWindowOptions(name, identity, bounds, this.theme.titleBar()));
    // Set before the steps below, since the locator and the boot check look the window up through
    // this field.
    this.#window = window;
    this.#memory = new WindowMemory(window, { clock: platform.clock, settings, log });
    appWindows.registerAppWindow(window);
    this.locator.ensureMissionControlLocatorMonitor();
    // Listens before the window can be shown, so its first focus isn't missed.
    this.#follow(window);
    window.page.load(platform.windows.pageAddress("index.html"));
    installAppWindowGuards(window, platform, bridge, log);
    if (env.MAIN_APP_WINDOW_DEV_TOOLS) window.page.openDeveloperTools();
    if (show) window.show();
    return window;
  }

  #follow(window: NativeWindow): void {
    const { log } = this.#options;
    window.on("blur", () => {
      log.debug("Main window blurred");
      this.blurClock.didBlur();
    });
    window.on("focus", () => {
      log.debug("Main window focused");
      this.blurClock.clearBlurredTime();
    });
    window.on("hide", () => this.#didHide());
    window.on("minimize", () => this.locator.hide());
    window.on("close", (event) => {
      log.debug("Main window closing", { isQuitting: this.#isQuitting });
      this.blurClock.didBlur();
      this.locator.hide();
      this.#memory?.flushWindowBoundsSave();
      // The bounds are flushed above this line because a quitting client returns here and lets the
      // window close for good.
      if (this.#isQuitting) return;
      event.cancel();
      this.#options.onClosedByUser?.();
      this.#options.bridge.sendToWindow(window, "main-window:closed");
      // Since the close was cancelled, this hides the living window and fires "hide", which ends
      // in #didHide().
      this.hide({ reason: "window-close-button" });
    });
    window.on("closed", () => {
      this.#window = undefined;
      this.#memory = undefined;
    });
  }

  #didHide(): void {
    const { platform, log } = this.#options;
    const isAppHidden = platform.system.name === "macos" && platform.application.isHidden();
    const unexplained = isAppHidden ? "app-hidden-without-explicit-window-hide" : "unknown";
    // A stated reason wins. Without one, hiding the whole application on macOS is recognised by
    // isHidden(); anything else is "unknown" and leaves the locator as it is.
    const hideReason = this.#pendingHideReason ?? unexplained;
    log.debug("Main window hidden", { hideReason });
    this.#pendingHideReason = undefined;
    this.blurClock.didBlur();
    if (hideReason !== "unknown") this.locator.hide();
  }

  /** While the client quits, the window really closes. A quit that somebody stops changes nothing. */
  #followQuit(): void {
    const { application, clock } = this.#options.platform;
    // Either event marks the quit, so a "close" that follows isn't cancelled. Each schedules its
    // own check, because the quit can be stopped at both points.
    for (const name of ["before-quit", "will-quit"] as const) {
      application.on(name, (event) => {
        this.#isQuitting = true;
        // Asked once every listener has had its say.
        clock.after(0, () => {
          if (event.cancelled) this.#isQuitting = false;
        });
      });
    }
  }
}

interface ResizeOptions extends Partial<Rectangle> {
  readonly animate?: boolean;
  /** On the whole primary display. */
  readonly center?: boolean;
}
