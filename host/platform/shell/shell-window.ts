/*
 * Keeps the bounds, look, frame state, visibility and focus of one window and turns their changes
 * into events. Host operations drive the surface and record the change; `observe` only records, so
 * what the user did isn't sent back to the surface. Both ways meet in #enterState, #moveTo and
 * #setFocused, which decide what events a change raises. Once the window is closed, operations
 * return before they touch the surface.
 */
import { cancellable, Emitter } from "../events";
import type { NativeWindow, Page, Rectangle, Size, WindowEvents, WindowLook, WindowOptions } from "../window";

/** What really stands on the screen. The window keeps the state; the surface follows it. */
export interface WindowSurface {
  show(focus: boolean): void;
  hide(): void;
  focus(): void;
  setBounds(bounds: Rectangle): void;
  setFrameState(state: FrameState): void;
  setLook(look: WindowLook): void;
  destroy(): void;
}

export type FrameState = "normal" | "minimized" | "maximized" | "full-screen";

interface Observation {
  /** The user brought back a window that the host had hidden. */
  readonly visible?: true;
  readonly bounds?: Rectangle;
  readonly state?: FrameState;
  readonly focused?: boolean;
}

/**
 * The state of one window, and every event that its changes raise. The host changes it through the operations of
 * NativeWindow, the user through `observe`.
 */
export class ShellWindow<P extends Page = Page> extends Emitter<WindowEvents> implements NativeWindow {
  readonly id: number;
  readonly page: P;
  readonly options: WindowOptions;
  readonly #surface: WindowSurface;
  readonly #minimum: Size;
  #bounds: Rectangle;
  #look: WindowLook;
  #state: FrameState = "normal";
  /**
   * The state that `restore` goes back to. It is "normal" whenever the window isn't minimized.
   */
  #beforeMinimizing: FrameState = "normal";
  #visible = false;
  #focused = false;
  #closed = false;

  constructor(id: number, options: WindowOptions, position: Rectangle, page: P, surface: WindowSurface) {
    super();
    this.id = id;
    this.options = options;
    this.page = page;
    this.#surface = surface;
    this.#minimum = options.minimumSize ?? { width: 0, height: 0 };
    this.#bounds = this.#withMinimum(position);
    this.#look = options.look ?? {};
  }

  isClosed = () => this.#closed;
  /**
   * Destroying leaves #visible as it was, so #closed has to be asked too.
   */
  isVisible = () => this.#visible && !this.#closed;
  isFocused = () => this.#focused;
  isMinimized = () => this.#state === "minimized";
  isMaximized = () => this.#state === "maximized";
  isFullScreen = () => this.#state === "full-screen";
  bounds = () => this.#bounds;
  look = () => this.#look;

  show(): void {
    this.#reveal(true);
    this.focus();
  }

  showWithoutFocus(): void {
    this.#reveal(false);
  }

  hide(): void {
    if (this.#closed || !this.#visible) return;
    this.#visible = false;
    this.#surface.hide();
    // A hidden window can't keep the focus: if it had it, "blur" comes before "hide".
    this.#setFocused(false);
    this.emit("hide", undefined);
  }

  focus(): void {
    // Only an explicit false refuses; a look without `focusable` lets the window take the focus.
    if (this.#closed || !this.#visible || this.#look.focusable === false) return;
    this.#surface.focus();
    this.#setFocused(true);
  }

  minimize(): void {
    this.#changeState("minimized");
  }

  restore(): void {
    if (this.#state === "minimized") this.#changeState(this.#beforeMinimizing);
  }

  maximize(): void {
    this.#changeState("maximized");
  }

  unmaximize(): void {
    if (this.#state === "maximized") this.#changeState("normal");
  }

  setBounds(bounds: Partial<Rectangle>): void {
    if (this.#closed) return;
    // Missing values come from the present bounds, and the minimum is applied last: with a minimum
    // width of 400, { width: 100 } gives 400.
    const next = this.#withMinimum({ ...this.#bounds, ...bounds });
    this.#surface.setBounds(next);
    this.#moveTo(next);
  }

  setLook(look: WindowLook): void {
    if (this.#closed) return;
    this.#look = { ...this.#look, ...look };
    // The surface gets just the new values; the merged look serves `look()` and the check in
    // `focus`.
    this.#surface.setLook(look);
  }

  close(): void {
    if (this.#closed) return;
    const event = cancellable({});
    this.emit("close", event);
    if (!event.cancelled) this.destroy();
  }

  destroy(): void {
    if (this.#closed) return;
    // Done before #closed is set, so "blur" listeners still meet an open window. isFocused doesn't
    // ask about closing and relies on this.
    this.#setFocused(false);
    this.#closed = true;
    this.#surface.destroy();
    this.emit("closed", undefined);
  }

  /** Takes over what the user or the system did to the window. */
  observe({ visible, bounds, state, focused }: Observation): void {
    if (this.#closed) return;
    if (visible && !this.#visible) {
      this.#visible = true;
      this.emit("show", undefined);
    }
    if (state && state !== this.#state) this.#enterState(state);
    if (bounds) this.#moveTo(bounds);
    // Comes after `visible` is taken over, so one observation can both show and focus the window.
    // Focus reported for a hidden window counts as none.
    if (focused !== undefined) this.#setFocused(focused && this.#visible);
  }

  #reveal(focus: boolean): void {
    if (this.#closed) return;
    const wasVisible = this.#visible;
    this.#visible = true;
    this.#surface.show(focus);
    if (!wasVisible) this.emit("show", undefined);
  }

  #changeState(state: FrameState): void {
    if (this.#closed || state === this.#state) return;
    this.#surface.setFrameState(state);
    this.#enterState(state);
  }

  /**
   * Expects a state other than the present one. Restoring a window that was maximized raises
   * "restore" alone, because #beforeMinimizing still says "maximized". Maximizing one that was
   * minimized from normal raises "restore", then "maximize". Full screen has no event of its own.
   */
  #enterState(state: FrameState): void {
    const before = this.#state;
    this.#state = state;
    if (state === "minimized") {
      this.#beforeMinimizing = before;
      this.#setFocused(false);
      this.emit("minimize", undefined);
      return;
    }
    if (before === "minimized") this.emit("restore", undefined);
    else if (before === "maximized" && state === "normal") this.emit("unmaximize", undefined);
    if (state === "maximized" && this.#beforeMinimizing !== "maximized") this.emit("maximize", undefined);
    // Without this reset, the next maximize after such a return would go unannounced.
    this.#beforeMinimizing = "normal";
  }

  /**
   * Stores the bounds first, so listeners read the new ones. Changing x and width together raises
   * both events; equal bounds raise none.
   */
  #moveTo(next: Rectangle): void {
    const before = this.#bounds;
    this.#bounds = next;
    if (before.x !== next.x || before.y !== next.y) this.emit("move", undefined);
    if (before.width !== next.width || before.height !== next.height) this.emit("resize", undefined);
  }

  #setFocused(focused: boolean): void {
    if (focused === this.#focused) return;
    this.#focused = focused;
    this.emit(focused ? "focus" : "blur", undefined);
  }

  #withMinimum(bounds: Rectangle): Rectangle {
    return {
      ...bounds,
      width: Math.max(bounds.width, this.#minimum.width),
      height: Math.max(bounds.height, this.#minimum.height),
    };
  }
}
