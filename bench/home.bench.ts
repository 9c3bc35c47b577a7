import { type Browser, chromium, type Page } from "@playwright/test";
import { signIn, World } from "@/e2e/world";
import { signInDesktop } from "@/service/sessions/sessions";
import { openStore } from "@/service/store/store";
import { systemClock } from "@/shared/clock";
import { MINUTE_MS } from "@/shared/durations";
import { findChromium } from "@/tools/find-chromium.mjs";
import { type Figure, median } from "./figure";
import { millisecondsOfKey, workOf } from "./page-work";

const ROUNDS = 7;
/** After it the page reads its feed again by itself. */
const REFRESH_MS = MINUTE_MS;
/** What an answer changes is drawn by then. */
const PAUSE_MS = 300;
/** Counts them once all pages are there. */
const WHOLE_FEED = /^Done · \d/;

/** The home page above a feed of 150 findings, and the quick-ask window each time that it is shown. */
export default async function measureHome(): Promise<Figure[]> {
  let token = "";
  const world = await World.create(async (dataFolder) => {
    const store = openStore(dataFolder);
    token = signInDesktop({ store, clock: systemClock }, "user_ana");
    store.close();
  });
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await signIn(page, world, "Ana Ruiz");
    await page.getByRole("button", { name: WHOLE_FEED }).waitFor();
    await page.getByRole("textbox", { name: "Ask Korvel" }).click();
    const key = await medianOf(() => millisecondsOfKey(page));
    const refetch = await millisecondsOfRefetch(page);
    await page.close();
    return [
      { what: "a key press above 150 findings", value: key, unit: "ms", limit: 6 },
      { what: "reading the feed again without news", value: refetch, unit: "ms", limit: 2 },
      {
        what: "from showing quick ask until it takes a key",
        value: await millisecondsUntilTyping(browser, world.address, token),
        unit: "ms",
        limit: 100,
      },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

async function medianOf(measure: () => Promise<number>): Promise<number> {
  await measure();
  const values: number[] = [];
  for (let round = 0; round < ROUNDS; round++) values.push(await measure());
  return median(values);
}

/** What the page does with an answer that it has already, beside asking for it. */
async function millisecondsOfRefetch(page: Page): Promise<number> {
  await page.clock.install();
  await page.reload();
  await page.getByRole("button", { name: WHOLE_FEED }).waitFor();
  const addresses = new Set<string>();
  page.on("request", (request) => addresses.add(request.url()));
  const refetch = () => {
    const lastPage = page.waitForResponse((response) => /\/feed\?.*after=/.test(response.url()));
    return workOf(page, async () => {
      await page.clock.fastForward(REFRESH_MS);
      await (await lastPage).finished();
      await page.waitForTimeout(PAUSE_MS);
    });
  };
  const ask = () =>
    workOf(page, async () => {
      await page.clock.fastForward(1);
      await page.evaluate(
        async (all) => {
          for (const address of all) await (await fetch(new Request(address))).json();
        },
        [...addresses],
      );
      await page.waitForTimeout(PAUSE_MS);
    });
  await refetch();
  return await medianOf(async () => (await refetch()) - (await ask()));
}

interface HostStandIn {
  tell(channel: string): void;
}

/** From a chat of last week: the window was hidden just before, so that its new start counts too. */
async function millisecondsUntilTyping(browser: Browser, address: string, token: string): Promise<number> {
  const context = await browser.newContext();
  // The runner of this file names its functions by a helper that the page doesn't have.
  await context.addInitScript("globalThis.__name = (value) => value");
  await context.addInitScript(standInForHost, token);
  const page = await context.newPage();
  await page.goto(`${address}/global-ask.html`);
  return await medianOf(async () => {
    await page.getByRole("navigation", { name: "Chats" }).getByRole("button").nth(1).click();
    await page.getByRole("region", { name: "Chat" }).getByRole("textbox", { name: "Ask Korvel" }).waitFor();
    return await page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          const host = globalThis as unknown as HostStandIn;
          (document.activeElement as HTMLElement | null)?.blur();
          const shown = performance.now();
          const look = () => {
            const field = document.querySelector("main [role=textbox]");
            const isNewChat = !document.querySelector("main section[aria-label=Chat]");
            if (isNewChat && field && field === document.activeElement) resolve(performance.now() - shown);
            else requestAnimationFrame(look);
          };
          host.tell("global-ask-window:hidden");
          host.tell("global-ask-window:shown");
          look();
        }),
    );
  });
}

/** Runs in the page before its own code: as much of the desktop's host as the window needs to start. */
function standInForHost(token: string): void {
  const listeners = new Map<string, Set<() => void>>();
  Object.assign(globalThis, {
    tell: (channel: string) => {
      for (const listener of listeners.get(channel) ?? []) listener();
    },
    appBridge: {
      windowType: "main-app",
      clientSessionId: null,
      popoutWindowId: null,
      serviceUrl: location.origin,
      logger: console,
      on(channel: string, listener: () => void) {
        const heard = listeners.get(channel) ?? new Set();
        listeners.set(channel, heard.add(listener));
        return () => heard.delete(listener);
      },
      once() {},
      removeAllListeners() {},
      invoke: async (channel: string) => (channel === "get-access-token" ? token : undefined),
      send: () => true,
    },
  });
}
