import type { AppWindows } from "@/host/bridge-channels/host-bridge";
import type { Unsubscribe } from "@/host/platform/events";
import type { NativeWindow } from "@/host/platform/window";

/** The one who keeps the primary window, and makes it anew when it is gone. */
export interface PrimaryWindowOwner {
  getWindow(): NativeWindow | undefined;
  show(): Promise<void>;
  focus(): void;
}

/** The windows that show the client's main page. */
export class AppWindowRegistry implements AppWindows {
  readonly #windows = new Set<NativeWindow>();
  readonly #focusListeners = new Set<() => void>();
  #owner: PrimaryWindowOwner | undefined;

  all(): readonly NativeWindow[] {
    return [...this.#windows];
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

  registerAppWindow(window: NativeWindow): void {
    this.#windows.add(window);
    const notify = () => {
      for (const listener of [...this.#focusListeners]) listener();
    };
    window.on("focus", notify);
    window.on("blur", notify);
    window.on("closed", () => this.#windows.delete(window));
  }

  /** Hears whenever an app window gains or loses the focus. */
  onAppWindowFocusChange(listener: () => void): Unsubscribe {
    this.#focusListeners.add(listener);
    return () => void this.#focusListeners.delete(listener);
  }

  /** Brings the client to the screen. A window that the user is in stays as it is, unless it should be raised. */
  async showActiveAppWindow({ raiseWhenOnScreen = false } = {}): Promise<NativeWindow | undefined> {
    const focused = this.all().find((window) => window.isFocused());
    if (focused && !raiseWhenOnScreen) return focused;
    // A window that is being made anew takes its page's time to boot, yet it is there at once.
    void this.#owner?.show();
    this.#owner?.focus();
    return this.primary();
  }
}
