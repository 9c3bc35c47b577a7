import type { AppWindows } from "@/host/bridge-channels/host-bridge";
import type { Log } from "@/host/logging/log";
import type { Unsubscribe } from "@/host/platform/events";
import type { NativeWindow } from "@/host/platform/window";
import type { TabsState } from "@/shared/bridge/payloads/tabs";

/** The one who keeps the primary window, and makes it anew when it is gone. */
export interface PrimaryWindowOwner {
  getWindow(): NativeWindow | undefined;
  show(): Promise<void>;
  focus(): void;
}

/** A tab window beside the primary one: its id, and the path that it opened with. */
export interface Popout {
  readonly id: string;
  readonly seedPath: string;
}

export interface AppWindowRecord {
  readonly window: NativeWindow;
  readonly popout: Popout | undefined;
  /** The higher, the more recently was the user there. */
  focusOrder: number;
  /** Made ahead, and not used yet. */
  warm: boolean;
  /** What its tab bar last told. None while no tab bar stands there. */
  tabState: TabsState | undefined;
  hiddenForAppHide: boolean;
  raiseAfterAppHide: boolean;
}

interface RegisterOptions {
  readonly makeActive?: boolean;
  readonly popout?: Popout;
  readonly warm?: boolean;
}

/** The windows that show the client's main page. */
export class AppWindowRegistry implements AppWindows {
  readonly #log: Log;
  readonly #records = new Map<NativeWindow, AppWindowRecord>();
  readonly #focusListeners = new Set<() => void>();
  readonly #closeListeners = new Set<() => void>();
  #owner: PrimaryWindowOwner | undefined;
  #lastFocusOrder = 0;

  constructor(log: Log) {
    this.#log = log;
  }

  all(): readonly NativeWindow[] {
    return [...this.#records.keys()];
  }

  /** The one that the user was in last comes first. */
  records(): readonly AppWindowRecord[] {
    return [...this.#records.values()].sort((a, b) => b.focusOrder - a.focusOrder);
  }

  recordOf(window: NativeWindow): AppWindowRecord | undefined {
    return this.#records.get(window);
  }

  primary(): NativeWindow | undefined {
    return this.#owner?.getWindow();
  }

  async showPrimary(): Promise<void> {
    await this.#owner?.show();
  }

  setPrimaryOwner(owner: PrimaryWindowOwner): void {
    this.#owner = owner;
  }

  registerAppWindow(
    window: NativeWindow,
    { makeActive = true, popout, warm = false }: RegisterOptions = {},
  ): AppWindowRecord {
    const record: AppWindowRecord = {
      window,
      popout,
      focusOrder: makeActive ? this.#nextFocusOrder() : 0,
      warm,
      tabState: undefined,
      hiddenForAppHide: false,
      raiseAfterAppHide: false,
    };
    this.#records.set(window, record);
    const notify = () => {
      for (const listener of [...this.#focusListeners]) listener();
    };
    window.on("focus", () => {
      record.focusOrder = this.#nextFocusOrder();
      notify();
    });
    window.on("blur", notify);
    window.page.on("did-navigate", ({ isMainFrame, isSameDocument }) => {
      if (isMainFrame && !isSameDocument) record.tabState = undefined;
    });
    window.page.on("gone", () => {
      record.tabState = undefined;
    });
    window.on("close", () => {
      for (const listener of [...this.#closeListeners]) listener();
    });
    window.on("closed", () => this.#records.delete(window));
    return record;
  }

  /** Hears whenever an app window gains or loses the focus. */
  onAppWindowFocusChange(listener: () => void): Unsubscribe {
    this.#focusListeners.add(listener);
    return () => void this.#focusListeners.delete(listener);
  }

  /** Hears whenever an app window is being closed, which may only hide it. */
  onAppWindowClose(listener: () => void): Unsubscribe {
    this.#closeListeners.add(listener);
    return () => void this.#closeListeners.delete(listener);
  }

  /** Brings the client to the screen. A window that the user is in stays as it is, unless it should be raised. */
  async showActiveAppWindow({ raiseWhenOnScreen = false } = {}): Promise<NativeWindow | undefined> {
    const focused = this.all().find((window) => window.isFocused());
    if (focused && !raiseWhenOnScreen) return focused;
    const restored = this.restoreWindowsHiddenForAppHide();
    if (restored) return restored;
    const active = this.records().find(({ window }) => window.isVisible())?.window;
    if (active && active !== this.primary()) {
      raise(active);
      return active;
    }
    // A window that is being made anew takes its page's time to boot, yet it is there at once.
    void this.#owner?.show();
    this.#owner?.focus();
    return this.primary();
  }

  /** Called before the whole application hides, so that the same windows come back with it. */
  markWindowsForAppHide(): void {
    const visible = this.records().filter(({ window }) => window.isVisible());
    for (const [place, record] of visible.entries()) {
      record.hiddenForAppHide = true;
      record.raiseAfterAppHide = place === 0;
    }
  }

  /** Answers the window that the user was in. */
  restoreWindowsHiddenForAppHide(): NativeWindow | undefined {
    const hidden = this.records().filter((record) => record.hiddenForAppHide);
    const raised = hidden.find((record) => record.raiseAfterAppHide)?.window;
    for (const record of hidden) {
      record.hiddenForAppHide = false;
      record.raiseAfterAppHide = false;
      if (record.window !== raised && !record.window.isVisible()) record.window.showWithoutFocus();
    }
    if (!raised) return undefined;
    this.#log.info("Restoring windows hidden for app hide", {
      restored: hidden.length - 1,
      raised: raised.id,
    });
    raise(raised);
    return raised;
  }

  #nextFocusOrder(): number {
    this.#lastFocusOrder += 1;
    return this.#lastFocusOrder;
  }
}

function raise(window: NativeWindow): void {
  if (window.isMinimized()) window.restore();
  window.show();
}
