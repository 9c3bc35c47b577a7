import type { Cancellable, EventSource } from "./events";
import type { MenuItem } from "./menu";

export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** In screen pixels, independent of the display's scale. */
export interface Rectangle extends Point, Size {}

export type WindowLevel = "normal" | "floating" | "above-everything";

export interface WindowOptions {
  /** Missing values are chosen by the system. */
  readonly bounds: Partial<Rectangle> & Size;
  readonly minimumSize?: Size;
  /** Arguments for the bridge script, each a prefix directly followed by its value. */
  readonly pageArguments: readonly string[];
  /** "panel" floats beside other applications and stays out of the task bar. */
  readonly kind?: "standard" | "panel";
  readonly frame?: "standard" | "hidden-title-bar" | "none";
  readonly transparent?: boolean;
  readonly shadow?: boolean;
  readonly roundedCorners?: boolean;
  readonly resizable?: boolean;
  readonly movable?: boolean;
  readonly fullScreenable?: boolean;
  /** The click that brings the window forward also reaches the page. */
  readonly acceptsFirstClick?: boolean;
  /** Keeps timers and painting going while the window is out of sight. */
  readonly keepsWorkingHidden?: boolean;
  readonly look?: WindowLook;
}

/** What can change while a window is open. Only the given values change. */
export interface WindowLook {
  readonly level?: WindowLevel;
  readonly onEveryWorkspace?: boolean;
  readonly hiddenInMissionControl?: boolean;
  /** A click in the window gives it the keyboard, as it does unless told otherwise. */
  readonly focusable?: boolean;
  readonly opacity?: number;
  /** Lets clicks through to what lies below, while the page still hears the pointer move. */
  readonly ignoresClicks?: boolean;
  /** Left out of screen captures. */
  readonly hiddenFromCapture?: boolean;
  readonly titleBar?: { readonly background: string; readonly symbols: string; readonly height: number };
  readonly windowButtonPosition?: Point;
}

export interface WindowEvents {
  focus: undefined;
  blur: undefined;
  show: undefined;
  hide: undefined;
  minimize: undefined;
  restore: undefined;
  maximize: undefined;
  unmaximize: undefined;
  move: undefined;
  resize: undefined;
  close: Cancellable;
  closed: undefined;
}

/**
 * One native window. It opens hidden, and its state can be read at once: after `show` the window counts as
 * visible. Every operation on a closed window does nothing.
 */
export interface NativeWindow extends EventSource<WindowEvents> {
  readonly id: number;
  readonly page: Page;
  isClosed(): boolean;
  isVisible(): boolean;
  isFocused(): boolean;
  isMinimized(): boolean;
  isMaximized(): boolean;
  isFullScreen(): boolean;
  show(): void;
  showWithoutFocus(): void;
  hide(): void;
  focus(): void;
  minimize(): void;
  restore(): void;
  maximize(): void;
  unmaximize(): void;
  bounds(): Rectangle;
  /** Missing values stay as they are. */
  setBounds(bounds: Partial<Rectangle>, options?: { readonly animate?: boolean }): void;
  setLook(look: WindowLook): void;
  /** As the window's close button: listeners of "close" can keep the window open. */
  close(): void;
  /** Closes without asking anyone. */
  destroy(): void;
}

export interface PageMessage {
  /** What the page's bridge posted. */
  readonly text: string;
  readonly isMainFrame: boolean;
  /** The address of the frame that sent it. */
  readonly address: string;
}

export interface PageNavigation {
  readonly address: string;
  readonly isMainFrame: boolean;
  /** A change of the address's hash or history only: the page itself stays. */
  readonly isSameDocument: boolean;
}

export interface ContextMenuRequest extends Point {
  readonly isEditable: boolean;
  readonly selectedText: string;
  readonly misspelledWord: string;
  readonly suggestions: readonly string[];
}

export interface PageKey {
  readonly key: string;
  readonly shift: boolean;
  readonly control: boolean;
  readonly alt: boolean;
  readonly meta: boolean;
}

export interface PageDownload {
  /** The address that was asked for, then every address it was redirected to. */
  readonly addresses: readonly string[];
  /** The name that the save dialog proposes. */
  proposeName(name: string): void;
}

export interface PageEvents {
  message: PageMessage;
  /** The page itself starts going somewhere; `load` doesn't raise it. */
  "will-navigate": PageNavigation & Cancellable;
  "did-navigate": PageNavigation;
  "did-load": undefined;
  /** Nothing came from the address that the host had the page load. */
  "load-failed": { readonly code: number; readonly description: string };
  /** The page can be shown without a blank frame. */
  "ready-to-show": undefined;
  /** A link or script asks for a new window. None opens: the listener decides what happens instead. */
  "open-window": { readonly address: string };
  "context-menu": ContextMenuRequest;
  download: PageDownload;
  /** The page's process ended. */
  gone: { readonly reason: string; readonly exitCode: number };
  closed: undefined;
}

/** What a native window shows. */
export interface Page extends EventSource<PageEvents> {
  readonly id: number;
  address(): string;
  load(address: string): void;
  reload(): void;
  /** Hands a text to the page's bridge script. Dropped while there is no page. */
  post(text: string): void;
  /** Runs a script in the main frame and answers its value, or rejects when it fails. */
  run(script: string): Promise<unknown>;
  /** The picture of the page's area, or of a part of it, as PNG. */
  capture(area?: Rectangle): Promise<Uint8Array>;
  download(address: string): void;
  zoomFactor(): number;
  setZoomFactor(factor: number): void;
  /**
   * Keeps key presses that match every given field from the page and hands them to the listener instead.
   * Keys sent by `pressKey` always reach the page.
   */
  takeKeys(keys: Partial<PageKey> & { readonly key: string }, listener: (key: PageKey) => void): void;
  pressKey(key: { readonly key: string; readonly shift?: boolean }): void;
  edit(command: "cut" | "copy" | "paste" | "select-all"): void;
  replaceMisspelling(word: string): void;
  addToDictionary(word: string): void;
  areDeveloperToolsOpen(): boolean;
  openDeveloperTools(): void;
}

export interface Windows
  extends EventSource<{ created: NativeWindow; focus: NativeWindow; blur: NativeWindow }> {
  open(options: WindowOptions): NativeWindow;
  /** Every open window, hidden ones included. */
  all(): readonly NativeWindow[];
  focused(): NativeWindow | undefined;
  /** Shows a menu at the pointer. */
  popUpMenu(window: NativeWindow, items: readonly MenuItem[]): void;
  /** The address of one of the client's own pages, such as "index.html" with the hash "/home". */
  pageAddress(page: string, hash?: string): string;
  /** Where the client's own pages come from. */
  readonly pageOrigin: string;
  /**
   * macOS: clicks in the window leave the application in the background from now on. False when the system's module
   * for it isn't there.
   */
  keepClicksFromActivating(window: NativeWindow): boolean;
  /** Windows can do without frame and ground, and stay above all others. */
  readonly canFloat: boolean;
}
