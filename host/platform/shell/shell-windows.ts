/*
 * Opens windows, keeps the set of those not yet closed and passes their focus changes on as its
 * own events. A subclass builds page and surface; `open` wraps them in a ShellWindow, listens to
 * it and announces it. The window's "closed" event takes it out of the set.
 */
import { Emitter } from "../events";
import type { MenuItem } from "../menu";
import type { Displays } from "../platform";
import type { NativeWindow, Page, Rectangle, WindowOptions, Windows } from "../window";
import { ShellWindow, type WindowSurface } from "./shell-window";

type WindowsEvents = { created: NativeWindow; focus: NativeWindow; blur: NativeWindow };

/** The open windows. At most one of them has the focus. */
export abstract class ShellWindows<P extends Page> extends Emitter<WindowsEvents> implements Windows {
  readonly pageOrigin: string;
  readonly #displays: Displays;
  readonly #open = new Set<ShellWindow<P>>();
  #lastId = 0;

  constructor(displays: Displays, pageOrigin: string) {
    super();
    this.#displays = displays;
    this.pageOrigin = pageOrigin;
  }

  abstract readonly canFloat: boolean;
  abstract popUpMenu(window: NativeWindow, items: readonly MenuItem[]): void;
  abstract keepClicksFromActivating(window: NativeWindow): boolean;

  protected abstract build(
    id: number,
    options: WindowOptions,
    bounds: Rectangle,
  ): { page: P; surface: WindowSurface };

  open(options: WindowOptions): ShellWindow<P> {
    this.#lastId += 1;
    const bounds = this.#place(options.bounds);
    const { page, surface } = this.build(this.#lastId, options, bounds);
    const window = new ShellWindow(this.#lastId, options, bounds, page, surface);
    // In the set before "created" is emitted, so its listeners find the window in `all()`.
    this.#open.add(window);
    window.on("focus", () => {
      // `observe` records the loss and raises "blur" without calling the other window's surface.
      for (const other of this.#open) if (other !== window) other.observe({ focused: false });
      this.emit("focus", window);
    });
    window.on("blur", () => this.emit("blur", window));
    window.on("closed", () => this.#open.delete(window));
    this.emit("created", window);
    return window;
  }

  all(): readonly ShellWindow<P>[] {
    // A copy, so a caller can close windows while going through it.
    return [...this.#open];
  }

  focused(): ShellWindow<P> | undefined {
    return this.all().find((window) => window.isFocused());
  }

  pageAddress(page: string, hash = ""): string {
    return `${this.pageOrigin}/${page}${hash && `#${hash}`}`;
  }

  /**
   * Centers the window in the primary work area, unless x or y is given. An 800 by 600 window in a
   * 1440 by 900 area at 0, 0 lands at 320, 150.
   */
  #place(bounds: WindowOptions["bounds"]): Rectangle {
    const { workArea } = this.#displays.primary();
    return {
      x: Math.round(workArea.x + (workArea.width - bounds.width) / 2),
      y: Math.round(workArea.y + (workArea.height - bounds.height) / 2),
      ...bounds,
    };
  }
}
