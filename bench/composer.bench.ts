import type { CDPSession, Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { YEAR_CHAT, YEAR_OF_QUESTIONS } from "@/service/seeds/conversations";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";

const WORDS = [..."What did we decide? "];
/** Whom the menu offers changes with every key, and somebody always stays. */
const MENU_KEYS = ["a", "n", "Backspace", "Backspace", "b", "e", "Backspace", "Backspace"];
const ROUNDS = 9;
/** A fast typist's. */
const KEY_DELAY_MS = 60;

/** What a key press in the composer costs the page, also with its menu, below a chat of 1,000 messages. */
export default function measureComposer(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage();
    await signIn(page, world, "Ben Okafor");
    await page.goto(`${world.address}/m/${YEAR_OF_QUESTIONS}?chatId=${YEAR_CHAT}`);
    await page.getByRole("textbox", { name: "Ask Korvel" }).click();
    const devtools = await page.context().newCDPSession(page);
    // Counts the thread's own time, without that of other programs on the machine.
    await devtools.send("Performance.enable", { timeDomain: "threadTicks" });
    const measure = async (keys: readonly string[]) => {
      await millisecondsAKey(page, devtools, keys);
      const costs: number[] = [];
      for (let round = 0; round < ROUNDS; round++) costs.push(await millisecondsAKey(page, devtools, keys));
      return median(costs);
    };
    const written = await measure(WORDS);
    await page.keyboard.type("@");
    const menu = page.getByRole("listbox");
    await menu.waitFor();
    const chosen = await measure(MENU_KEYS);
    if (!(await menu.isVisible())) throw new Error("The menu has closed");
    return [
      { what: "a key press in the composer", value: written, unit: "ms", limit: 6 },
      { what: "a key press while its menu is open", value: chosen, unit: "ms", limit: 10 },
    ];
  });
}

/** All that the page's thread does meanwhile counts: events, drawing, layout and what was put off. */
async function millisecondsAKey(page: Page, devtools: CDPSession, keys: readonly string[]): Promise<number> {
  const before = await busySeconds(devtools);
  for (const key of keys) await page.keyboard.press(key, { delay: KEY_DELAY_MS });
  return ((await busySeconds(devtools)) - before) * (1000 / keys.length);
}

async function busySeconds(devtools: CDPSession): Promise<number> {
  const { metrics } = await devtools.send("Performance.getMetrics");
  return metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN;
}
