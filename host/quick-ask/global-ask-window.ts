/*
 * Keeps one small panel window that a global shortcut shows and hides, and hands what is too large
 * for it to the main window. Switching the feature on syncs the shortcut and makes the window
 * ahead of its first use; show() makes another if that one has been closed. The shortcut, a loss
 * of focus and requests to open something elsewhere share one hide(), which also resets the count
 * of open menus. On Windows showing takes two steps: the window comes up transparent and turns
 * opaque once its page has painted.
 */
import type { SecondaryWindow } from "@/host/accounts/accounts";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, Rectangle } from "@/host/platform/window";
import type { SettingsStore } from "@/host/settings/settings-store";
import { GlobalShortcut, type GlobalShortcutOptions } from "@/host/shortcuts/global-shortcut";
import { isOwnPage } from "@/host/windows/guards/navigation-guard";
import type { MainWindow } from "@/host/windows/main-window/main-window";
import { loadPanelPage, panelWindowOptions, showInMainWindow } from "@/host/windows/panel-window";
import { redactAddress } from "@/shared/address/redact-address";
import type { Payload } from "@/shared/bridge/bridge";
import type { CanvasTarget, HostMessage, HostMessages } from "@/shared/bridge/channels";
import { env } from "@/shared/env/host-env";

const WIDTH = 840;
const HEIGHT = 460;
/**
 * Takes over on work areas less than 620 high, where a quarter of the free height is under 40. A
 * height of 500 would give 10.
 */
const MIN_TOP_MARGIN = 40;

/** Ends once the page has painted what it shows now. */
const REVEAL_SCRIPT =
  "new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(() => done())))";

export interface GlobalAskWindowOptions {
  readonly platform: Platform;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly mainWindow: Pick<MainWindow, "show" | "focus">;
  readonly siblings: GlobalShortcutOptions["siblings"];
}

/** The small window that a shortcut opens over whatever the user is doing. It goes when they turn elsewhere. */
export class GlobalAskWindow implements SecondaryWindow {
  readonly shortcut: GlobalShortcut;
  readonly #options: GlobalAskWindowOptions;
  /**
   * Set by #ensureWindow alone and cleared when the window closes. Hiding keeps it, so the loaded
   * page is used again.
   */
  #window: NativeWindow | undefined;
  /** Resolves once the window's page has something to paint. */
  #pageReady = Promise.resolve();
  /**
   * Off until setFeatureEnabled is called, so constructing the object opens no window.
   */
  #featureEnabled = false;
  #hasInitialized = false;
  /** Menus, file choosers and the like that are open in the page. */
  #suppressBlurHideCount = 0;

  constructor(options: GlobalAskWindowOptions) {
    // Has to come before the shortcut is made, because #isOnWindows reads the options to choose
    // the usual accelerator.
    this.#options = options;
    this.shortcut = new GlobalShortcut({
      ...options,
      name: "Global Ask Korvel",
      keys: { enabled: "globalAskShortcutEnabled", accelerator: "globalAskShortcutAccelerator" },
      usualAccelerator: this.#isOnWindows() ? "Alt+S" : "Alt+Shift+S",
      unsupportedText: "Global Ask Korvel is only available on macOS and Windows.",
      // A function rather than a value, since the flag changes after construction.
      isFeatureEnabled: () => this.#featureEnabled,
      run: () => this.toggle(),
      emitStatusChanged: (status) => {
        options.bridge.sendToAllAppWindows("global-ask-shortcut-status-changed", status);
        this.sendEvent("global-ask-shortcut-status-changed", status);
      },
    });
  }

  init(): void {
    // A second call would add a second quit listener.
    if (this.#hasInitialized) return;
    this.#hasInitialized = true;
    this.#options.platform.application.on("quit", () => this.shortcut.unregisterShortcut());
  }

  setFeatureEnabled(enabled: boolean): void {
    if (enabled === this.#featureEnabled) return;
    // Set before the sync below, which asks for the flag through isFeatureEnabled.
    this.#featureEnabled = enabled;
    this.#options.log.info("Global Ask Korvel window feature flag changed", { enabled });
    this.shortcut.syncShortcutRegistration();
    // Made ahead, so that the shortcut finds a page that has loaded.
    if (this.#isAvailable()) this.#ensureWindow();
    else this.hide();
  }

  show(): void {
    if (!this.#isAvailable()) return;
    const window = this.#ensureWindow();
    // Worked out anew for every showing, as the pointer may be on another display by now.
    window.setBounds(this.#positionOnActiveDisplay());
    if (window.isMinimized()) window.restore();
    // Before the window shows, or its old picture would be seen for a moment.
    if (this.#isOnWindows()) window.setLook({ opacity: 0 });
    window.show();
    this.sendEvent("global-ask-window:shown");
    // Not waited for: show() returns while the window is still transparent. Failures are caught
    // and logged inside.
    if (this.#isOnWindows()) void this.#revealOncePainted(window);
    if (env.GLOBAL_ASK_WINDOW_DEV_TOOLS) window.page.openDeveloperTools();
  }

  hide(): void {
    if (!this.#window) return;
    // A page that goes away with a menu open may never report its end, and the leftover count
    // would stop the next blur from hiding the window.
    this.#suppressBlurHideCount = 0;
    if (this.#isOnWindows()) this.#window.setLook({ opacity: 0 });
    this.#window.hide();
    this.sendEvent("global-ask-window:hidden");
  }

  toggle(): void {
    // A minimized window may still count as visible, so it is checked apart. Without that the
    // shortcut would hide it instead of bringing it back.
    if (this.#window?.isVisible() && !this.#window.isMinimized()) this.hide();
    else this.show();
  }

  setInteractionActive(isActive: boolean): void {
    // A count rather than a flag, since menus can overlap. It stops at 0 because hide() may have
    // reset it before a menu reports its end: at -1, the next menu would bring it to 0 and a blur
    // would hide the window under it.
    this.#suppressBlurHideCount = Math.max(0, this.#suppressBlurHideCount + (isActive ? 1 : -1));
  }

  openCanvas({ canvasId, chatId }: Pick<CanvasTarget, "canvasId" | "chatId">): Promise<void> {
    // Hidden first, so that the blur which follows the main window's focus finds nothing left to
    // hide.
    this.hide();
    const target = { canvasId, chatId, focusChatInput: false };
    return this.#options.bridge.showPrimaryWindowAndSend("navigate-to-canvas", target);
  }

  /** An address that is none of the client's own leads home. */
  openRoute(href: string): Promise<void> {
    this.hide();
    return showInMainWindow(this.#options.bridge, href);
  }

  async openMainApp(): Promise<void> {
    const { mainWindow } = this.#options;
    // Focus has to wait until the window is shown. The panel isn't hidden here; losing the focus
    // to the main window does that.
    await mainWindow.show();
    mainWindow.focus();
  }

  sendEvent<C extends HostMessage>(channel: C, ...payload: Payload<HostMessages[C]>): void {
    // Without a window the event is dropped, not kept for the next one.
    if (this.#window) this.#options.bridge.sendToWindow(this.#window, channel, ...payload);
  }

  #isAvailable(): boolean {
    return this.#featureEnabled && this.shortcut.isSupported();
  }

  #isOnWindows(): boolean {
    return this.#options.platform.system.name === "windows";
  }

  /** Centred on the display with the pointer, somewhat above the middle. */
  #positionOnActiveDisplay(): Rectangle {
    const { displays } = this.#options.platform;
    const { workArea } = displays.nearestTo(displays.pointer());
    // Rounded because an odd width leaves half a pixel: 1281 gives 220.5, which becomes 221. The
    // origin of the work area is added since displays share one coordinate space, where it can be
    // negative.
    return {
      x: Math.round(workArea.x + (workArea.width - WIDTH) / 2),
      y: Math.round(workArea.y + Math.max(MIN_TOP_MARGIN, (workArea.height - HEIGHT) / 4)),
      width: WIDTH,
      height: HEIGHT,
    };
  }

  /** There a window shows its last picture first, which may be an old one. */
  async #revealOncePainted(window: NativeWindow): Promise<void> {
    // A failed wait is logged and the window revealed all the same. Otherwise it would stay open
    // but invisible.
    try {
      await this.#pageReady;
      await window.page.run(REVEAL_SCRIPT);
    } catch (error) {
      this.#options.log.error("Global Ask Korvel window reveal wait failed", { error });
    }
    // Much can happen during the two waits: the window may have been hidden, or closed and
    // replaced by another.
    if (window === this.#window && window.isVisible()) window.setLook({ opacity: 1 });
  }

  #ensureWindow(): NativeWindow {
    if (this.#window) return this.#window;
    const { platform, log } = this.#options;
    log.info("Creating Global Ask Korvel window");
    const window = platform.windows.open(
      panelWindowOptions("global-ask", {
        bounds: this.#positionOnActiveDisplay(),
        shadow: platform.system.name === "macos",
        ...(this.#isOnWindows() && { look: { opacity: 0 } }),
      }),
    );
    this.#window = window;
    // Lets the next show() make a new window instead of using one that is closed.
    window.on("closed", () => {
      this.#window = undefined;
    });
    window.on("blur", () => {
      // Opening the developer tools can take the focus as well, and the window under inspection
      // has to stay.
      const isBusy = this.#suppressBlurHideCount > 0 || window.page.areDeveloperToolsOpen();
      // Hiding takes the focus too.
      if (window.isVisible() && !isBusy) this.hide();
    });
    window.page.on("open-window", ({ address }) => {
      if (isOwnPage(address, platform)) return;
      log.debug(`Opening external URL from Global Ask Korvel window: ${redactAddress(address)}`);
    });
    // Listens before the page is loaded at the end of this method, so the event can't be missed.
    // Each new window gets a new promise; once it has resolved, later showings pass it without
    // delay.
    this.#pageReady = new Promise((resolve) => {
      window.page.on("ready-to-show", resolve);
    });
    const openRoute = (href: string) => this.openRoute(href);
    loadPanelPage(window, { page: "global-ask.html", platform, log, openRoute });
    return window;
  }
}
