import { type ChildProcess, spawn } from "node:child_process";
import type { Readable, Writable } from "node:stream";
import { setTimeout } from "node:timers/promises";
import { MINUTE_MS } from "@/shared/durations";
import { DebuggingPipe, type Session } from "./debugging-pipe";

export interface BrowserOptions {
  /** The browser's program. */
  readonly program: string;
  /** Where it keeps its profile. */
  readonly folder: string;
  /** Runs without a screen; windows are pretended. */
  readonly headless: boolean;
  readonly flags?: readonly string[];
}

/** A page that was just opened and waits for `start` before it runs anything. */
export interface OpenedPage {
  readonly session: Session;
  readonly targetId: string;
  readonly windowId: number;
  start(): Promise<undefined>;
}

const FLAGS = [
  // Keeps the browser from warning of the flags that the client gives it.
  "--test-type",
  "--no-first-run",
  "--no-default-browser-check",
  "--hide-crash-restore-bubble",
  "--password-store=basic",
  "--disable-features=Translate,MediaRouter",
  // Hidden windows keep working: they hold recordings, streams and what the next click shows.
  "--disable-background-timer-throttling",
  "--disable-backgrounding-occluded-windows",
  "--disable-renderer-backgrounding",
];

/** A slow machine opens its first window well within this. */
const START_LIMIT_MS = MINUTE_MS;
/** How long a browser may take to put its profile in order. */
const CLOSE_LIMIT_MS = 5000;

/** One running Chromium, driven over its debugging pipe. It ends with its last window, or when nobody holds the pipe. */
export class Browser {
  readonly session: Session;
  readonly ended: Promise<void>;
  /** Pages that `openWindow` didn't ask for. Without this they run as they are. */
  onOtherPage: ((page: Pick<OpenedPage, "session" | "start">) => Promise<void>) | undefined;
  readonly #options: BrowserOptions;
  readonly #pipe: DebuggingPipe;
  readonly #process: ChildProcess;
  /** Windows open one after the other: nothing else tells which new page belongs to which request. */
  #lastOpening: Promise<unknown> = Promise.resolve();
  #onPage: ((page: OpenedPage) => void) | undefined;
  #isMissing = false;

  private constructor(options: BrowserOptions, firstWindow: string) {
    this.#options = options;
    this.#process = this.#spawn(firstWindow);
    const [, , , output, input] = this.#process.stdio;
    this.#pipe = new DebuggingPipe(input as Readable, output as Writable);
    this.session = this.#pipe.browser;
    this.ended = new Promise((resolve) => {
      this.#process.once("exit", () => resolve());
      this.#process.once("error", () => {
        this.#isMissing = true;
        resolve();
      });
    });
    this.session.on("Target.attachedToTarget", (event) => void this.#receive(event));
  }

  static async start(options: BrowserOptions): Promise<Browser> {
    const browser = new Browser(options, "--no-startup-window");
    await browser.#begin(browser.#attachToPages());
    return browser;
  }

  /** Faster than a start and a window after it. */
  static async startWithWindow(options: BrowserOptions, address: string): Promise<[Browser, OpenedPage]> {
    if (options.headless) {
      const browser = await Browser.start(options);
      return [browser, await browser.openWindow(address)];
    }
    const browser = new Browser(options, `--app=${address}`);
    const opened = browser.#nextPage();
    const [, page] = await browser.#begin(Promise.all([browser.#attachToPages(), opened]));
    return [browser, page];
  }

  /** False as soon as it takes no more windows. Its profile is free once it has `ended`. */
  get isOpen(): boolean {
    return this.#pipe.isOpen;
  }

  async #attachToPages(): Promise<void> {
    await this.session.send("Target.setAutoAttach", {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
    });
  }

  /** Leaves no process behind when the start fails. */
  async #begin<Result>(start: Promise<Result>): Promise<Result> {
    const limit = new AbortController();
    const tooLate = setTimeout(START_LIMIT_MS, undefined, { signal: limit.signal, ref: false }).then(() => {
      throw new Error("It took too long.");
    });
    try {
      return await Promise.race([start, tooLate, this.#failsAtEnd()]);
    } catch (cause) {
      this.#kill();
      const { program } = this.#options;
      const reason = this.#isMissing
        ? "isn't a program that can be started."
        : "opened no window. It needs a screen that it can reach.";
      throw new Error(`"${program}" ${reason}`, { cause });
    } finally {
      tooLate.catch(() => {});
      limit.abort();
    }
  }

  async #failsAtEnd(): Promise<never> {
    await this.ended;
    throw new Error("The browser has ended.");
  }

  /** Opens a window without browser controls. Rejects when the browser ends before the window is there. */
  openWindow(address: string): Promise<OpenedPage> {
    const opening = this.#lastOpening.then(() => this.#open(address));
    this.#lastOpening = opening.catch(() => {});
    return opening;
  }

  async close(): Promise<void> {
    this.session.tell("Browser.close");
    const limit = new AbortController();
    const tooLate = setTimeout(CLOSE_LIMIT_MS, undefined, { signal: limit.signal }).then(
      () => this.#kill(),
      () => {},
    );
    await Promise.race([this.ended, tooLate]);
    limit.abort();
    await this.ended;
  }

  #kill(): void {
    this.#process.kill("SIGKILL");
  }

  /** Nothing that this starts can outlive the host: a browser whose pipe closes ends. */
  #spawn(window: string): ChildProcess {
    return spawn(this.#options.program, [...this.#flags(), window, "--remote-debugging-pipe"], {
      stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"],
      // A group of its own: Ctrl+C in the terminal is for the host, which then closes the windows.
      detached: true,
    });
  }

  async #open(address: string): Promise<OpenedPage> {
    const opened = this.#nextPage();
    if (this.#options.headless) {
      await this.session.send("Target.createTarget", { url: address, newWindow: true });
    } else {
      // A second start with the same profile hands the address to the running browser and ends. If that one has just
      // ended, this would be a browser without its host.
      const messenger = this.#spawn(`--app=${address}`);
      for (const stream of messenger.stdio) stream?.on("error", () => {});
      messenger.on("error", () => {});
      void this.ended.then(() => messenger.kill("SIGKILL"));
    }
    return Promise.race([opened, this.#failsAtEnd()]);
  }

  #nextPage(): Promise<OpenedPage> {
    return new Promise((resolve) => {
      this.#onPage = resolve;
    });
  }

  async #receive({ sessionId, targetInfo }: { sessionId: string; targetInfo: PageTarget }): Promise<void> {
    const session = this.#pipe.session(sessionId);
    const { targetId, type, openerId } = targetInfo;
    const start = () => session.send("Runtime.runIfWaitingForDebugger");
    if (type === "page" && this.onOtherPage) {
      await this.onOtherPage({ session, start }).catch(() => {});
    } else if (type === "page" && openerId) {
      // A frame asked for it. Its page hears of the wish; the window never comes to be.
      this.session.tell("Target.closeTarget", { targetId });
    } else if (type === "page" && this.#onPage) {
      const onPage = this.#onPage;
      this.#onPage = undefined;
      const place = await this.session
        .send("Browser.getWindowForTarget", { targetId })
        .catch(() => undefined);
      if (place) onPage({ session, targetId, windowId: place.windowId, start });
      // It closed at once. Whoever waits gets the next one, or hears that the browser has ended.
      else this.#onPage ??= onPage;
    } else {
      session.tell("Runtime.runIfWaitingForDebugger");
    }
  }

  #flags(): readonly string[] {
    const { folder, headless, flags = [] } = this.#options;
    return [
      `--user-data-dir=${folder}`,
      ...FLAGS,
      ...flags,
      ...(headless ? ["--headless=new"] : []),
      // Chromium refuses to run as root with its sandbox.
      ...(process.getuid?.() === 0 ? ["--no-sandbox"] : []),
    ];
  }
}

interface PageTarget {
  readonly targetId: string;
  readonly type: string;
  readonly openerId?: string;
}
