import { setTimeout } from "node:timers/promises";
import type { Browser, Page } from "@playwright/test";
import { signInDesktop } from "@/service/sessions/sessions";
import type { AppBridge } from "@/shared/bridge/bridge";
import { nextWindow, startDesktopClient } from "./desktop-client";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";

const ROUNDS = 7;
const LIMIT_MS = 300;
const TITLE = "The beta opens on Monday";

/** How soon a card can be seen once the host has one to show, the time in which it waits to slide in included. */
export default async function measureNotification(): Promise<Figure[]> {
  const { world, work: token } = await openOffice((service) => signInDesktop(service, "user_ana"));
  const client = await startDesktopClient(world.address, token, { KORVEL_SYSTEM: "macos" });
  try {
    const main = await nextWindow(client.browser, []);
    const cards = await cardsPage(client.browser);
    const times: number[] = [];
    // The first round loads what later cards find there.
    for (let round = 0; round <= ROUNDS; round++) {
      const time = await showCard(main, cards);
      if (round > 0) times.push(time);
    }
    return [
      {
        what: "from the host's decision to the card on screen",
        value: median(times),
        unit: "ms",
        limit: LIMIT_MS,
      },
      { what: "the slowest of seven", value: Math.max(...times), unit: "ms" },
    ];
  } finally {
    await client.stop();
    await world.remove();
  }
}

async function cardsPage(browser: Browser): Promise<Page> {
  for (;;) {
    const pages = browser.contexts().flatMap((context) => context.pages());
    const page = pages.find((other) => other.url().includes("/notification.html"));
    if (page) {
      await page.waitForLoadState("networkidle");
      return page;
    }
    await setTimeout(100);
  }
}

/** Begins with a hidden window. The main window asks for the card, so that its way to the host counts too. */
async function showCard(main: Page, cards: Page): Promise<number> {
  await cards.evaluate(() => {
    (globalThis as unknown as { appBridge: AppBridge }).appBridge.send("notification-window:close");
  });
  await cards.locator("section").first().waitFor({ state: "detached" });
  await setTimeout(500);
  const seen = cards.evaluate(
    (title) =>
      new Promise<number>((resolve) => {
        const timer = setInterval(() => {
          const card = document.querySelector(`section[aria-label="${title}"]`);
          if (!card?.checkVisibility({ opacityProperty: true })) return;
          clearInterval(timer);
          // What waits for the frame's end runs once that frame is painted.
          requestAnimationFrame(() => globalThis.setTimeout(() => resolve(Date.now())));
        }, 4);
      }),
    TITLE,
  );
  const asked = await main.evaluate((title) => {
    const { appBridge } = globalThis as unknown as { appBridge: AppBridge };
    const now = Date.now();
    appBridge.send("notification-window:open", { type: "push-notification", title });
    return now;
  }, TITLE);
  return (await seen) - asked;
}
