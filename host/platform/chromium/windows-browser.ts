import { setTimeout } from "node:timers/promises";
import { Browser, type BrowserOptions, type OpenedPage } from "./browser";
import type { Session } from "./debugging-pipe";
import type { ScreenInfo } from "./protocol";

interface WindowsBrowserOptions extends BrowserOptions {
  /** What windows open with. */
  readonly emptyPage: string;
  /** A browser has started; its screens are known, and no window of the client stands yet. */
  readonly onStart: (session: Session, screens: readonly ScreenInfo[]) => void;
}

/** A window that keeps taking its browser along isn't worth another start. */
const ATTEMPTS = 3;

const END_LIMIT_MS = 2000;

/** The browser that holds the client's windows. It ends with the last of them and starts again for the next. */
export class WindowsBrowser {
  readonly #options: WindowsBrowserOptions;
  #starting: Promise<Browser> | undefined;
  #browser: Browser | undefined;
  #spare: OpenedPage | undefined;
  #isClosed = false;

  constructor(options: WindowsBrowserOptions) {
    this.#options = options;
  }

  session(): Session | undefined {
    return this.#browser?.session;
  }

  /** Rejects when there is no browser or no screen. */
  async start(): Promise<void> {
    await this.#running();
  }

  async openWindow(): Promise<OpenedPage> {
    for (let attempt = 1; ; attempt++) {
      const browser = await this.#running();
      const spare = this.#spare;
      this.#spare = undefined;
      if (spare) return spare;
      try {
        return await browser.openWindow(this.#options.emptyPage);
      } catch (error) {
        if (this.#isClosed || attempt === ATTEMPTS) throw error;
        // It is on its way out with the last window, and opens no more.
        await Promise.race([browser.ended, setTimeout(END_LIMIT_MS)]);
      }
    }
  }

  /** Closes the windows for good, also those of a browser that is only just starting. */
  async close(): Promise<void> {
    this.#isClosed = true;
    const browser = await this.#starting?.catch(() => undefined);
    await browser?.close();
  }

  #running(): Promise<Browser> {
    if (this.#isClosed) return Promise.reject(new Error("The client is ending."));
    if (this.#browser?.isOpen === false) {
      const previous = this.#browser;
      this.#forget();
      // Two browsers can't share a profile.
      this.#starting = previous.close().then(() => this.#start());
    }
    this.#starting ??= this.#start();
    const starting = this.#starting;
    starting.catch(() => {
      if (this.#starting === starting) this.#forget();
    });
    return starting;
  }

  #forget(): void {
    this.#starting = undefined;
    this.#browser = undefined;
    this.#spare = undefined;
  }

  async #start(): Promise<Browser> {
    const { emptyPage, onStart } = this.#options;
    // The first window opens ahead: it tells of the screens, on which the host places its windows.
    const [browser, first] = await Browser.startWithWindow(this.#options, emptyPage);
    const { windowId, session, start } = first;
    browser.session.tell("Browser.setWindowBounds", { windowId, bounds: { windowState: "minimized" } });
    await start();
    const { screenInfos } = await session.send("Emulation.getScreenInfos");
    this.#browser = browser;
    this.#spare = first;
    onStart(browser.session, screenInfos);
    return browser;
  }
}
