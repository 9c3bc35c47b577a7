import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";

const ROUNDS = 15;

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
  await page.goto("about:blank");
  if (isCold) {
    const inspector = await page.context().newCDPSession(page);
    await inspector.send("Network.clearBrowserCache");
    await inspector.detach();
  }
  await page.goto(address);
  const paint = await page.waitForFunction(
    () => performance.getEntriesByName("first-contentful-paint")[0]?.startTime,
  );
  return Number(await paint.jsonValue());
}
