import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";

const ROUNDS = 15;
/** By then the home page has painted and loaded the rest. */
const CALM_MS = 700;

/** First paints of the home page, over those of a page of the same service that is nothing but text and styles. */
export default function measureOpening(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await (await browser.newContext()).newPage();
    await signIn(page, world, "Ana Ruiz");
    const staticPage = await (await browser.newContext()).newPage();
    await staticPage.goto(world.address);
    await staticPage.getByRole("link", { name: "Sign in" }).click();
    await staticPage.waitForURL("**/auth/login**");
    const home = `${world.address}/home`;
    const login = staticPage.url();

    const over = async (isCold: boolean) => {
      const times = { home: [] as number[], login: [] as number[] };
      // In turns, so that a busy moment of the machine slows both.
      for (let round = 0; round < ROUNDS; round++) {
        times.home.push(await firstPaintMs(page, home, isCold));
        times.login.push(await firstPaintMs(staticPage, login, isCold));
      }
      return median(times.home) / median(times.login);
    };
    return [
      {
        what: "first paint of the home page, over a static page",
        value: await over(false),
        unit: "×",
        limit: 3,
      },
      { what: "the same without the browser's cache", value: await over(true), unit: "×", limit: 3 },
    ];
  });
}

async function firstPaintMs(page: Page, address: string, isCold: boolean): Promise<number> {
  if (isCold) {
    const inspector = await page.context().newCDPSession(page);
    await inspector.send("Network.clearBrowserCache");
    await inspector.detach();
  }
  await page.goto(address);
  // Asked earlier, the page would paint later: the question is a script of its own, and repeated.
  await page.waitForTimeout(CALM_MS);
  const paint = await page.waitForFunction(
    () => performance.getEntriesByName("first-contentful-paint")[0]?.startTime,
  );
  const milliseconds = Number(await paint.jsonValue());
  // What a page goes on doing would slow the paint of the other.
  await page.goto("about:blank");
  return milliseconds;
}
