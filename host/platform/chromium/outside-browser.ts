import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { Browser, type BrowserOptions } from "./browser";

interface OutsideBrowserOptions extends Omit<BrowserOptions, "flags"> {
  /** The schemes of links that belong to the client. */
  readonly linkSchemes: ReadonlySet<string>;
  readonly openLink: (address: string) => void;
}

/**
 * The browser in which people sign in and follow links. It knows the client's own links without their having to
 * be registered with the system.
 */
export class OutsideBrowser {
  readonly #options: OutsideBrowserOptions;
  #running: Promise<Browser> | undefined;

  constructor(options: OutsideBrowserOptions) {
    this.#options = options;
  }

  async open(address: string): Promise<void> {
    this.#running ??= this.#start();
    const browser = await this.#running;
    await browser.session.send("Target.createTarget", { url: address });
  }

  async close(): Promise<void> {
    await (await this.#running)?.close();
  }

  async #start(): Promise<Browser> {
    const { folder, linkSchemes, openLink } = this.#options;
    leaveLinksAlone(folder, [...linkSchemes]);
    const browser = await Browser.start(this.#options);
    void browser.ended.then(() => {
      this.#running = undefined;
    });
    browser.onOtherPage = async ({ session, start }) => {
      session.on("Page.frameRequestedNavigation", ({ url }) => {
        if (linkSchemes.has(url.slice(0, url.indexOf(":")))) openLink(url);
      });
      await session.send("Page.enable");
      await start();
    };
    return browser;
  }
}

/** Otherwise the browser would ask which program to open them with. */
function leaveLinksAlone(folder: string, schemes: readonly string[]): void {
  const profile = join(folder, "Default");
  mkdirSync(profile, { recursive: true });
  const excluded_schemes = Object.fromEntries(schemes.map((scheme) => [scheme, true]));
  const preferences = JSON.stringify({ protocol_handler: { excluded_schemes } });
  try {
    writeFileSync(join(profile, "Preferences"), preferences, { flag: "wx" });
  } catch {
    // The profile has its preferences from an earlier run.
  }
}
