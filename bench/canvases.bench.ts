import type { Page } from "@playwright/test";
import { signIn, type World } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { millisecondsOfKey } from "./page-work";

const ROWS = 500;
const KEY_MS = 8;
const FILTER_ROUNDS = 7;
const FILTER_MS = 200;

/** The list of canvases with many rows: a key in its search field, and a filter that is chosen. */
export default function measureCanvases(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
    await signIn(page, world, "Ada Berg");
    await openLongList(page, world);

    await page.getByRole("searchbox", { name: "Search canvases" }).click();
    // Keys follow each other too fast for the list to be searched: that would be the answer's work, not the key's.
    const key = await millisecondsOfKey(page);

    const filtered: number[] = [];
    for (let round = 0; round < FILTER_ROUNDS; round++) {
      await openLongList(page, world);
      await page.getByRole("button", { name: "Filters", exact: true }).click();
      await page.getByRole("option", { name: "Type" }).click();
      filtered.push(await millisecondsToMeetings(page));
    }
    return [
      { what: "a key in the search field over 500 canvases", value: key, unit: "ms", limit: KEY_MS },
      { what: "from choosing a filter to its rows", value: median(filtered), unit: "ms", limit: FILTER_MS },
    ];
  });
}

async function openLongList(page: Page, world: World): Promise<void> {
  await page.goto(`${world.address}/canvases`);
  const rows = page.locator("tr[data-row-id]");
  await rows.first().waitFor();
  while ((await rows.count()) < ROWS) {
    await rows.last().scrollIntoViewIfNeeded();
    await page.waitForTimeout(50);
  }
}

/** Until only meetings are left, and drawn. */
function millisecondsToMeetings(page: Page): Promise<number> {
  return page.getByRole("option", { name: "Meeting" }).evaluate(async (option: HTMLElement) => {
    const chosenAt = performance.now();
    option.click();
    let rows: Element[];
    do {
      await new Promise((resolve) => requestAnimationFrame(resolve));
      rows = [...document.querySelectorAll("tr[data-row-id]")];
    } while (rows.length === 0 || !rows.every((row) => row.textContent?.includes("Weekly call")));
    return performance.now() - chosenAt;
  });
}
