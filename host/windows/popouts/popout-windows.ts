import { randomUUID } from "node:crypto";
import type { HostBridge } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { Platform } from "@/host/platform/platform";
import type { NativeWindow, Point, Rectangle, WindowLook } from "@/host/platform/window";
import type { PopoutWindowEntry } from "@/host/settings/keys";
import type { SettingsStore } from "@/host/settings/settings-store";
import type { Tab, TabsState } from "@/shared/bridge/payloads/tabs";
import { appWindowOptions } from "../app-window-options";
import type { AppWindowRecord, AppWindowRegistry } from "../app-window-registry";
import { installAppWindowGuards } from "../guards/install-app-window-guards";
import { defaultWindowBounds, fitInto, usableBounds } from "../main-window/window-bounds";
import { clientRoute, isPopoutId, readPopoutEntries } from "./popout-entry";

const HOME_PATH = "/home";
const ONBOARDING = /#\/onboarding([/?]|$)/;
/** A page that takes longer is shown while it loads. */
const SHOW_LIMIT_MS = 1000;
/** Moves and visits come in crowds; the file is written once they rest. */
const SAVE_DELAY_MS = 500;
/** What the user has just opened loads first. */
const WARM_UP_DELAY_MS = 3000;
/** From one new window to the next, so that both can be seen. */
const CASCADE_PX = 28;
const MAX_CLOSED_WINDOWS = 20;

interface ClosedWindowEntry extends TabsState {
  readonly bounds: Rectangle;
  readonly wasPrimary: boolean;
}

export interface PopoutWindowsOptions {
  readonly platform: Platform;
  readonly settings: SettingsStore;
  readonly log: Log;
  readonly bridge: HostBridge;
  readonly appWindows: AppWindowRegistry;
  readonly mainWindow: {
    isQuitting(): boolean;
    isVisible(): boolean;
    readonly theme: { titleBar(): WindowLook["titleBar"] };
  };
  readonly activeUserId: () => string | undefined;
}

interface CreateOptions {
  readonly position?: Point;
  readonly bounds?: Rectangle;
  readonly makeActive?: boolean;
  readonly warm?: boolean;
}

/** The tab windows beside the main window. Those that are open at a quit come back at the next start. */
export class PopoutWindows {
  readonly #options: PopoutWindowsOptions;
  /** By their windows' ids, those of other accounts included. */
  readonly #entries: Map<string, PopoutWindowEntry>;
  readonly #closed: ClosedWindowEntry[] = [];
  #lastNumber: number;
  #cancelSave: Unsubscribe | undefined;
  #cancelWarmUp: Unsubscribe | undefined;

  constructor(options: PopoutWindowsOptions) {
    this.#options = options;
    const { settings, platform, bridge, appWindows, mainWindow } = options;
    const saved = readPopoutEntries(settings.getSetting("popoutWindows"));
    this.#entries = new Map(saved.map((entry) => [entry.id, entry]));
    this.#lastNumber = Math.max(0, ...saved.map(({ id }) => Number(/^popout-(\d+)$/.exec(id)?.[1] ?? 0)));
    bridge.listen("tab-window:state-changed", ({ tabs, activeTabId, closedTabs }, { window }) => {
      const record = appWindows.recordOf(window);
      if (!record) return;
      record.tabState = { tabs, activeTabId, closedTabs };
      if (isOpen(record)) this.#scheduleSave();
      if (window.isVisible()) this.#warmUp();
    });
    bridge.listen("tab-window:reopen-window", () => void this.reopenLastClosedWindow());
    platform.application.on("before-quit", () => {
      // The client asks itself to quit again once its work has stopped; the windows are gone by then.
      if (appWindows.all().length === 0) return;
      const hasOpenOnes = appWindows.records().some((record) => isOpen(record) && record.window.isVisible());
      settings.setSetting("popoutWindowsStandIn", hasOpenOnes && !mainWindow.isVisible());
      this.#flush();
    });
  }

  createPopoutWindow(path: string, popoutId: string, options: CreateOptions = {}): NativeWindow {
    const { platform, log, bridge, appWindows, mainWindow } = this.#options;
    const { position, makeActive = true, warm = false } = options;
    log.info("Creating tab popout window", {
      tabPath: path,
      windowId: popoutId,
      position,
      bounds: options.bounds,
    });
    const bounds = this.#place({ ...(options.bounds ?? this.#usualBounds()), ...position }, position);
    const identity = { clientSessionId: randomUUID(), popoutWindowId: popoutId };
    const window = platform.windows.open(
      appWindowOptions(platform.system.name, identity, bounds, mainWindow.theme.titleBar()),
    );
    const popout = { id: popoutId, seedPath: path };
    const record = appWindows.registerAppWindow(window, { makeActive, warm, popout });
    this.#follow(record, popoutId);
    window.page.load(platform.windows.pageAddress("index.html", clientRoute(path)));
    installAppWindowGuards(window, platform, bridge, log);
    if (warm) return window;
    this.#remember(record);
    this.#showWhenReady(window, makeActive);
    return window;
  }

  /** A window that stood ready takes the tab at once; what was stored for the given id isn't needed then. */
  openWindowForTab(tab: Tab, windowId: string, position: Point): { reused: boolean } {
    const bounds = this.#place({ ...this.#usualBounds(), ...position }, position);
    const state = { tabs: [tab], activeTabId: tab.id, closedTabs: [] };
    if (this.#takeWarmWindow(bounds, state)) return { reused: true };
    this.createPopoutWindow(clientRoute(tab.path), isPopoutId(windowId) ? windowId : this.#nextId(), {
      bounds,
    });
    return { reused: false };
  }

  openNewWindow(): void {
    const { appWindows, activeUserId } = this.#options;
    // It could only ask for a sign-in too.
    if (activeUserId() === undefined) {
      void appWindows.showPrimary();
      return;
    }
    const bounds = this.#freePlace(this.#usualBounds());
    if (!this.#takeWarmWindow(bounds)) this.createPopoutWindow(HOME_PATH, this.#nextId(), { bounds });
  }

  /** Whether only they were on the screen when the client was quit. */
  standInForPrimary(): boolean {
    return this.#options.settings.getSetting("popoutWindowsStandIn") === true;
  }

  /** Opens those of the active account that were open at the last quit. */
  restorePopoutWindows({ insteadOfPrimary = false } = {}): readonly NativeWindow[] {
    const { log, appWindows, activeUserId, platform } = this.#options;
    const open = new Set(appWindows.records().map(({ popout }) => popout?.id));
    const userId = activeUserId();
    const missing = [...this.#entries.values()].filter(
      (entry) => !open.has(entry.id) && (entry.userId === undefined || entry.userId === userId),
    );
    if (missing.length === 0 || userId === undefined) return [];
    log.info("Restoring popout windows", { count: missing.length });
    return missing.map(({ id, path, bounds }, index) =>
      this.createPopoutWindow(path, id, {
        bounds: usableBounds(bounds, platform.displays) ?? this.#usualBounds(),
        makeActive: insteadOfPrimary && index === missing.length - 1,
      }),
    );
  }

  /** The main window's close button only hides it. Its tabs can be reopened like those of any other. */
  rememberClosedPrimary(): void {
    const primary = this.#options.appWindows.primary();
    const record = primary && this.#options.appWindows.recordOf(primary);
    if (!record) return;
    this.#pushClosed(record, true);
    // Shown again it has its tabs, and gets others that the old ones must not replace.
    const stopWaiting = record.window.on("show", () => {
      stopWaiting();
      const place = this.#closed.findIndex(({ wasPrimary }) => wasPrimary);
      if (place >= 0) this.#closed.splice(place, 1);
    });
  }

  /** Brings back the tabs of the window that was closed last, and answers where they are. */
  reopenLastClosedWindow(): NativeWindow | undefined {
    const { appWindows, bridge } = this.#options;
    const entry = this.#closed.pop();
    if (!entry) return undefined;
    const { bounds, wasPrimary, ...state } = entry;
    const primary = appWindows.primary();
    if (wasPrimary && primary) {
      bridge.sendToWindowWhenReady(primary, "tab-window:adopt-tabs", state);
      void appWindows.showPrimary();
      primary.focus();
      return primary;
    }
    const warm = this.#takeWarmWindow(this.#place(bounds), state);
    if (warm) return warm;
    const active = state.tabs.find(({ id }) => id === state.activeTabId) ?? state.tabs[0];
    const window = this.createPopoutWindow(clientRoute(active?.path), this.#nextId(), { bounds });
    bridge.sendToWindowWhenReady(window, "tab-window:adopt-tabs", state);
    return window;
  }

  /** Another account is active, or none: its windows take the place of the others', which wait for their owner. */
  showWindowsOfActiveAccount(): void {
    this.#closed.length = 0;
    const { appWindows, activeUserId } = this.#options;
    const isOnScreen = () => appWindows.all().some((window) => window.isVisible());
    const wasOnScreen = isOnScreen();
    const wasInUse = appWindows.all().some((window) => window.isFocused());
    const userId = activeUserId();
    for (const record of appWindows.records()) {
      const entry = record.popout && this.#entries.get(record.popout.id);
      if (record.warm || (entry && entry.userId !== userId)) record.window.destroy();
    }
    const insteadOfPrimary = wasOnScreen && !isOnScreen();
    const restored = this.restorePopoutWindows({ insteadOfPrimary });
    const hasLostFocus = wasInUse && !appWindows.all().some((window) => window.isFocused());
    // Whoever turned to this account must find a window of it, and not what lay behind the one they were in.
    if (insteadOfPrimary ? restored.length === 0 : hasLostFocus) void appWindows.showPrimary();
  }

  /** Its last tab has gone to another window. */
  closeMergedWindow(window: NativeWindow): void {
    const id = this.#options.appWindows.recordOf(window)?.popout?.id;
    window.destroy();
    if (id !== undefined) this.#forget(id);
  }

  #follow(record: AppWindowRecord, id: string): void {
    const { window } = record;
    const { mainWindow } = this.#options;
    let isClosedByUser = false;
    const remember = () => {
      if (isOpen(record) && !window.isMinimized()) this.#scheduleSave();
    };
    window.on("move", remember);
    window.on("resize", remember);
    window.on("show", () => {
      // Taken for a tab, or found by the user where the system lists windows.
      if (!record.warm) return;
      record.warm = false;
      this.#remember(record);
    });
    window.on("close", () => {
      isClosedByUser = !mainWindow.isQuitting();
      if (isClosedByUser && isOpen(record)) this.#pushClosed(record, false);
    });
    window.on("closed", () => {
      if (isClosedByUser) this.#forget(id);
    });
  }

  #showWhenReady(window: NativeWindow, makeActive: boolean): void {
    const { clock, application } = this.#options.platform;
    const show = () => {
      cancelLimit();
      stopListening();
      if (window.isClosed() || window.isVisible()) return;
      if (makeActive) window.show();
      else window.showWithoutFocus();
      application.setDockIconVisible(true);
    };
    const cancelLimit = clock.after(SHOW_LIMIT_MS, show);
    const stopListening = window.page.on("ready-to-show", show);
  }

  /** One window waits with a loaded page, since a new one takes a start of the client. */
  #warmUp(): void {
    const { platform, appWindows, mainWindow, activeUserId } = this.#options;
    if (this.#cancelWarmUp || appWindows.records().some(({ warm }) => warm)) return;
    this.#cancelWarmUp = platform.clock.after(WARM_UP_DELAY_MS, () => {
      this.#cancelWarmUp = undefined;
      if (activeUserId() === undefined) return;
      const shown = appWindows.all().filter((window) => window.isVisible());
      if (mainWindow.isQuitting() || shown.length === 0) return;
      // Its page would go on welcoming whoever has finished that by then. The next visit tries again.
      if (shown.some(({ page }) => ONBOARDING.test(page.address()))) return;
      this.createPopoutWindow(HOME_PATH, this.#nextId(), { warm: true, makeActive: false });
    });
  }

  #takeWarmWindow(bounds: Rectangle, state?: TabsState): NativeWindow | undefined {
    const { appWindows, bridge, platform } = this.#options;
    const window = appWindows.records().find(({ warm }) => warm)?.window;
    if (!window) return undefined;
    if (state) bridge.sendToWindowWhenReady(window, "tab-window:adopt-tabs", state);
    window.setBounds(bounds);
    window.show();
    platform.application.setDockIconVisible(true);
    return window;
  }

  /** Where the user is, else where a first window stands. */
  #usualBounds(): Rectangle {
    const { appWindows, platform } = this.#options;
    const active = appWindows.records().find(({ window }) => window.isVisible() && !window.isMaximized());
    return active?.window.bounds() ?? defaultWindowBounds(platform.displays.primary());
  }

  #place(bounds: Rectangle, near: Point = bounds): Rectangle {
    return fitInto(this.#options.platform.displays.nearestTo(near), bounds);
  }

  /** Beside the given window, and not right over another one. */
  #freePlace(active: Rectangle): Rectangle {
    const shown = this.#options.appWindows.all().filter((window) => window.isVisible());
    const isTaken = ({ x, y }: Point) =>
      shown.some((window) => window.bounds().x === x && window.bounds().y === y);
    let place = active;
    for (let step = 0; step <= shown.length && isTaken(place); step += 1) {
      const { x, y } = place;
      place = this.#place({ ...active, x: x + CASCADE_PX, y: y + CASCADE_PX }, active);
      // At the display's end it begins anew.
      if (place.x === x && place.y === y) place = this.#place({ ...active, x: 0, y: 0 }, active);
    }
    return place;
  }

  /** Not used again in this run: what a closed window has stored may still be on its way out. */
  #nextId(): string {
    this.#lastNumber += 1;
    return `popout-${this.#lastNumber}`;
  }

  #pushClosed({ tabState, window }: AppWindowRecord, wasPrimary: boolean): void {
    if (!tabState) return;
    this.#closed.push({ ...tabState, bounds: window.bounds(), wasPrimary });
    if (this.#closed.length > MAX_CLOSED_WINDOWS) this.#closed.shift();
  }

  #remember({ popout, tabState, window }: AppWindowRecord): void {
    if (!popout) return;
    const { id, seedPath } = popout;
    const known = this.#entries.get(id);
    const active = tabState?.tabs.find((tab) => tab.id === tabState.activeTabId);
    const userId = known ? known.userId : this.#options.activeUserId();
    const bounds = window.isMinimized() && known ? known.bounds : window.bounds();
    const path = clientRoute(active?.path ?? seedPath);
    this.#entries.set(id, { id, path, bounds, ...(userId !== undefined && { userId }) });
    this.#save();
  }

  #forget(id: string): void {
    const { appWindows, bridge } = this.#options;
    this.#entries.delete(id);
    this.#save();
    const primary = appWindows.primary();
    if (primary) bridge.sendToWindowWhenReady(primary, "tab-window:forget-tabs", { windowId: id });
  }

  #scheduleSave(): void {
    this.#cancelSave?.();
    this.#cancelSave = this.#options.platform.clock.after(SAVE_DELAY_MS, () => this.#flush());
  }

  #flush(): void {
    this.#cancelSave?.();
    this.#cancelSave = undefined;
    for (const record of this.#options.appWindows.records()) if (isOpen(record)) this.#remember(record);
  }

  #save(): void {
    this.#options.settings.setSetting("popoutWindows", [...this.#entries.values()]);
  }
}

function isOpen({ popout, warm }: AppWindowRecord): boolean {
  return popout !== undefined && !warm;
}
