import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { Browser, type BrowserOptions } from "./browser";

const LINK_BINDING = "openKorvelLink";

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
    const running = await this.#running;
    // Its user may just have closed it.
    if (running?.isOpen === false) await running.ended;
    this.#running ??= this.#start().catch((error) => {
      this.#running = undefined;
      throw error;
    });
    const browser = await this.#running;
    await browser.session.send("Target.createTarget", { url: address });
  }

  async close(): Promise<void> {
    await (await this.#running)?.close();
  }

  async #start(): Promise<Browser> {
    const { folder, linkSchemes, openLink } = this.#options;
    preparePreferences(folder);
    const browser = await Browser.start(this.#options);
    void browser.ended.then(() => {
      this.#running = undefined;
    });
    browser.onOtherPage = async ({ session, start }) => {
      session.on("Runtime.bindingCalled", ({ payload }) => {
        if (linkSchemes.has(payload.slice(0, payload.indexOf(":")))) openLink(payload);
      });
      await Promise.all([
        session.send("Page.enable"),
        session.send("Runtime.enable"),
        session.send("Runtime.addBinding", { name: LINK_BINDING }),
        session.send("Page.addScriptToEvaluateOnNewDocument", { source: catchLinks([...linkSchemes]) }),
        start(),
      ]);
    };
    return browser;
  }
}

/** Takes the client's links before the browser asks which program to open them with. */
function catchLinks(schemes: readonly string[]): string {
  return `navigation.addEventListener("navigate", (event) => {
    const address = event.destination.url;
    if (!${JSON.stringify(schemes)}.some((scheme) => address.startsWith(scheme + ":"))) return;
    event.preventDefault();
    ${LINK_BINDING}(address);
  })`;
}

/** The browser's own sign-in has no place beside the client's. */
function preparePreferences(folder: string): void {
  const profile = join(folder, "Default");
  mkdirSync(profile, { recursive: true });
  try {
    writeFileSync(join(profile, "Preferences"), JSON.stringify({ signin: { allowed: false } }), {
      flag: "wx",
    });
  } catch {
    // The profile has its preferences from an earlier run.
  }
}
