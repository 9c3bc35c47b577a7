import { setTimeout } from "node:timers/promises";
import { systemClock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import type { MenuItem } from "../menu";
import type { Displays } from "../platform";
import type { FrameState, ShellWindow, WindowSurface } from "../shell/shell-window";
import { ShellWindows } from "../shell/shell-windows";
import type { NativeWindow, Rectangle, WindowOptions } from "../window";
import type { OpenedPage } from "./browser";
import { ChromiumPage, type PageSurroundings } from "./chromium-page";
import type { BrowserBounds, ScreenInfo } from "./protocol";
import type { WindowsBrowser } from "./windows-browser";

/** Nothing tells of a window that the user moved or brought back from the task bar, nor of displays that come and go. */
const BOUNDS_INTERVAL_MS = 1000;

const PLACING_ATTEMPTS = 5;
const PLACING_INTERVAL_MS = 50;

const FRAME_STATES = {
  normal: "normal",
  minimized: "minimized",
  maximized: "maximized",
  "full-screen": "fullscreen",
} as const satisfies Record<FrameState, BrowserBounds["windowState"]>;

/** A browser that fails more often than this in a minute will go on failing. */
const FAILURES_A_MINUTE = 3;

interface BrowserAccess {
  readonly browser: WindowsBrowser;
  /** No window can be shown any more. */
  readonly giveUp: (error: unknown) => void;
}

interface SurfaceAccess extends BrowserAccess {
  /** The window that the user is in. */
  readonly focused: () => NativeWindow | undefined;
  /** The window that the host turned to last. */
  readonly front: { surface?: ChromiumSurface };
  /** The page should fill the window. */
  readonly isFrameless: boolean;
}

interface WindowsOptions extends BrowserAccess {
  readonly onScreens: (screens: readonly ScreenInfo[]) => void;
  readonly displays: Displays;
  readonly pageOrigin: string;
  readonly surroundings: PageSurroundings;
  /** Keeps the menu for the trial desk, where it can be chosen from. */
  readonly popUpMenu: (items: readonly MenuItem[]) => void;
}

/** Real windows of the running browser. One that is hidden stands minimized: the browser knows no hidden ones. */
export class ChromiumWindows extends ShellWindows<ChromiumPage> {
  readonly #options: WindowsOptions;
  readonly canFloat = false;
  readonly #surfaces = new Map<number, ChromiumSurface>();
  readonly #front = {};

  constructor(options: WindowsOptions) {
    super(options.displays, options.pageOrigin);
    this.#options = options;
    setInterval(() => this.#followUser(), BOUNDS_INTERVAL_MS).unref();
  }

  override open(options: WindowOptions): ShellWindow<ChromiumPage> {
    const window = super.open(options);
    this.#surfaces.get(window.id)?.follow(window);
    window.on("closed", () => this.#surfaces.delete(window.id));
    return window;
  }

  popUpMenu(_window: NativeWindow, items: readonly MenuItem[]): void {
    this.#options.popUpMenu(items);
  }

  keepClicksFromActivating = () => false;

  protected build(id: number, options: WindowOptions, bounds: Rectangle) {
    const page = new ChromiumPage(id, options.pageArguments, this.#options.surroundings);
    const access = {
      ...this.#options,
      focused: () => this.focused(),
      front: this.#front,
      isFrameless: options.frame === "none",
    };
    const surface = new ChromiumSurface(access, page, bounds);
    this.#surfaces.set(id, surface);
    return { page, surface };
  }

  #followUser(): void {
    const surfaces = [...this.#surfaces.values()];
    for (const surface of surfaces) void surface.observe();
    void surfaces[0]?.screens().then((screens) => screens && this.#options.onScreens(screens));
  }
}

class ChromiumSurface implements WindowSurface {
  readonly #access: SurfaceAccess;
  readonly #page: ChromiumPage;
  #window: ShellWindow<ChromiumPage> | undefined;
  #opened: OpenedPage | undefined;
  #bounds: Rectangle;
  #state: FrameState = "normal";
  #isShown = false;
  #isDestroyed = false;
  /** Whether the system has taken the hidden window away by now. Until then, it looks like one that is back. */
  #isGone = false;
  /** Whether the user is in the page, as it last said. */
  #hasFocus = false;
  /** Counts what the host did to the window, so that an older observation can't undo it. */
  #changes = 0;
  #applied: Promise<void> = Promise.resolve();
  #isApplying = false;
  /** How the real window stands. */
  #standing: FrameState | undefined;
  /** It knows the size to which the user takes it back from a larger one. */
  #isPlaced = false;
  /** The height of the title bar that the browser gives a frameless window too. It stands above the window's bounds. */
  #titleHeight = 0;
  #failedAt: readonly number[] = [];

  constructor(access: SurfaceAccess, page: ChromiumPage, bounds: Rectangle) {
    this.#access = access;
    this.#page = page;
    this.#bounds = bounds;
    void this.#open();
  }

  /** Tells the window what the user does to it. */
  follow(window: ShellWindow<ChromiumPage>): void {
    this.#window = window;
    this.#page.onFocus = (focused) => {
      this.#hasFocus = focused;
      // Only the user brings a hidden window forward; whether it stands there by now, the browser must say.
      if (focused && !this.#isShown) void this.observe();
      else window.observe({ focused });
    };
    this.#page.onCloseRequest = () => {
      window.close();
      return window.isClosed() ? "closes" : "stays";
    };
  }

  show(focus: boolean): void {
    const wasShown = this.#isShown;
    this.#isShown = true;
    const giveFocusBack = this.#rememberFocus();
    if (!wasShown) this.#apply();
    if (focus) this.focus();
    if (focus || wasShown) return;
    void this.#applied.then(giveFocusBack);
  }

  /** A window that opens or comes back from the task bar takes the focus along. Answers what gives it back. */
  #rememberFocus(): () => void {
    const { front, focused } = this.#access;
    const [inUse, before] = [focused(), front.surface];
    // Meanwhile the host may have turned to another window.
    return () => (front.surface === before ? inUse : front.surface)?.focus();
  }

  hide(): void {
    if (this.#isShown) this.#isGone = false;
    this.#isShown = false;
    this.#apply();
  }

  focus(): void {
    this.#access.front.surface = this;
    if (this.#isShown) this.#opened?.session.tell("Page.bringToFront");
  }

  setBounds(bounds: Rectangle): void {
    this.#bounds = bounds;
    this.#apply();
  }

  setFrameState(state: FrameState): void {
    this.#state = state;
    this.#apply();
  }

  // Opacity, levels and the like exist in the window's state only.
  setLook(): void {}

  destroy(): void {
    this.#isDestroyed = true;
    if (this.#opened) {
      this.#access.browser.session()?.tell("Target.closeTarget", { targetId: this.#opened.targetId });
    }
    this.#page.emit("closed", undefined);
  }

  async screens(): Promise<readonly ScreenInfo[] | undefined> {
    const answer = await this.#opened?.session.send("Emulation.getScreenInfos").catch(() => undefined);
    return answer?.screenInfos;
  }

  /** Asks the browser where the user left the window. */
  async observe(): Promise<void> {
    await this.#applied;
    const changes = this.#changes;
    if (!this.#opened) return;
    const { windowId } = this.#opened;
    const answer = await this.#access.browser
      .session()
      ?.send("Browser.getWindowBounds", { windowId })
      .catch(() => undefined);
    if (!answer || changes !== this.#changes) return;
    const { left: x, width, windowState } = answer.bounds;
    const y = answer.bounds.top + this.#titleHeight;
    const height = answer.bounds.height - this.#titleHeight;
    const wasGone = this.#isGone;
    this.#isGone = windowState === "minimized";
    const isBack = !this.#isShown && wasGone && !this.#isGone;
    if (!this.#isShown && !isBack) return;
    this.#standing = windowState === "fullscreen" ? "full-screen" : windowState;
    this.#isShown = true;
    this.#state = this.#standing;
    if (this.#state === "normal") this.#bounds = { x, y, width, height };
    this.#window?.observe({
      state: this.#state,
      ...(isBack && { visible: true, focused: this.#hasFocus }),
      ...(this.#state !== "minimized" && { bounds: { x, y, width, height } }),
    });
  }

  async #open(): Promise<void> {
    const giveFocusBack = this.#rememberFocus();
    const opened = await this.#access.browser.openWindow().catch((error) => {
      if (!this.#isDestroyed) this.#access.giveUp(error);
    });
    if (!opened) return;
    if (this.#isDestroyed) {
      this.#access.browser.session()?.tell("Target.closeTarget", { targetId: opened.targetId });
      return;
    }
    this.#opened = opened;
    this.#isGone = false;
    this.#standing = undefined;
    this.#isPlaced = false;
    opened.session.on("Target.detachedFromTarget", ({ hasBrowserEnded }) => {
      this.#opened = undefined;
      this.#page.detach();
      if (this.#isDestroyed) return;
      if (hasBrowserEnded) this.#recover();
      else this.#lose();
    });
    this.#apply();
    // A window that closes meanwhile has told so above.
    await this.#page.attach(opened).catch(() => {});
    await this.#applied;
    giveFocusBack();
  }

  /** The browser closed the window without asking. If the host wants it to stay, it opens again, hidden. */
  #lose(): void {
    this.#window?.close();
    if (!this.#isDestroyed) void this.#open();
  }

  /** The browser failed: the window comes back as it was. */
  #recover(): void {
    const now = systemClock.now();
    this.#failedAt = [...this.#failedAt.filter((time) => now - time < MINUTE_MS), now];
    if (this.#failedAt.length <= FAILURES_A_MINUTE) void this.#open();
    else this.#access.giveUp(new Error("The browser that shows the windows keeps failing."));
  }

  /** Brings the real window in line with what the host wants of it by now. */
  #apply(): void {
    this.#changes += 1;
    // One that waits for its turn takes the latest state along.
    if (this.#isApplying) return;
    this.#isApplying = true;
    this.#applied = this.#applied
      .then(() => {
        this.#isApplying = false;
        return this.#applyLatest();
      })
      .catch(() => {});
  }

  async #applyLatest(): Promise<void> {
    const session = this.#access.browser.session();
    if (!this.#opened || !session) return;
    const { windowId } = this.#opened;
    const state = this.#isShown ? this.#state : "minimized";
    const before = this.#standing;
    this.#standing = state;
    const enter = (next: FrameState) =>
      session.send("Browser.setWindowBounds", { windowId, bounds: { windowState: FRAME_STATES[next] } });
    const place = () => {
      const { x: left, y, width, height } = this.#bounds;
      const bounds = { left, top: y - this.#titleHeight, width, height: height + this.#titleHeight };
      return session.send("Browser.setWindowBounds", { windowId, bounds });
    };
    if (state === "normal" && before === "normal") {
      await place();
      return;
    }
    const needsPlace = state === "normal" || (state !== "minimized" && !this.#isPlaced);
    if (needsPlace) {
      this.#isPlaced = true;
      await enter("normal");
      if (this.#access.isFrameless) await this.#measureTitle(this.#opened);
      // A window that is just coming back from the task bar forgets where it was told to stand.
      for (let attempt = 0; attempt < PLACING_ATTEMPTS; attempt += 1) {
        const { x, width } = this.#bounds;
        await place();
        await setTimeout(PLACING_INTERVAL_MS);
        const { bounds } = await session.send("Browser.getWindowBounds", { windowId });
        if (bounds.width === width && bounds.left === x) break;
      }
    }
    if (state !== "normal") await enter(state);
  }

  async #measureTitle({ session }: OpenedPage): Promise<void> {
    // People magnify all pages at once, and the page then counts in larger pixels than its window.
    const expression = "Math.round(outerHeight - innerHeight * (outerWidth / innerWidth))";
    const measure = { expression, returnByValue: true };
    const { result } = await session.send("Runtime.evaluate", measure);
    if (typeof result.value === "number" && result.value > 0) this.#titleHeight = result.value;
  }
}
