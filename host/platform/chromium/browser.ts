import { type ChildProcess, spawn } from "node:child_process";
import type { Readable, Writable } from "node:stream";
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

/** One running Chromium, driven over its debugging pipe. */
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

  private constructor(options: BrowserOptions, firstWindow: string) {
    this.#options = options;
    this.#process = spawn(options.program, [...this.#flags(), firstWindow, "--remote-debugging-pipe"], {
      stdio: ["ignore", "ignore", "ignore", "pipe", "pipe"],
      // A group of its own: Ctrl+C in the terminal is for the host, which then closes the windows.
      detached: true,
    });
    const [, , , output, input] = this.#process.stdio;
    this.#pipe = new DebuggingPipe(input as Readable, output as Writable);
    this.session = this.#pipe.browser;
    this.ended = new Promise((resolve) => {
      this.#process.once("exit", () => resolve());
      this.#process.once("error", () => resolve());
    });
    this.session.on("Target.attachedToTarget", (event) => void this.#receive(event));
  }

  static async start(options: BrowserOptions): Promise<Browser> {
    const browser = new Browser(options, "--no-startup-window");
    await browser.#attachToPages();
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
    await browser.#attachToPages();
    return [browser, await opened];
  }

  async #attachToPages(): Promise<void> {
    const started = this.session.send("Target.setAutoAttach", {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
    });
    await started.catch((error) => {
      throw new Error(`"${this.#options.program}" didn't start.`, { cause: error });
    });
  }

  /** Opens a window without browser controls. */
  openWindow(address: string): Promise<OpenedPage> {
    const opening = this.#lastOpening.then(() => this.#open(address));
    this.#lastOpening = opening.catch(() => {});
    return opening;
  }

  async close(): Promise<void> {
    this.session.tell("Browser.close");
    await this.ended;
  }

  async #open(address: string): Promise<OpenedPage> {
    const opened = this.#nextPage();
    if (this.#options.headless) {
      await this.session.send("Target.createTarget", { url: address, newWindow: true });
    } else {
      // A second start with the same profile hands the address to the running browser and ends.
      spawn(this.#options.program, [...this.#flags(), `--app=${address}`], { stdio: "ignore" });
    }
    return opened;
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
      const { windowId } = await this.session.send("Browser.getWindowForTarget", { targetId });
      onPage({ session, targetId, windowId, start });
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
