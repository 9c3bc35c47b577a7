/*
 * Measures what typing in the search field costs the page's main thread with at least 300 notes
 * loaded, then checks that the list keeps some note while a search runs. Both steps work on one
 * signed-in page, so the notes must be loaded and the field clicked before any key is timed.
 */
import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import type { Figure } from "./figure";
import { inBrowser } from "./in-browser";
import { bareKeyFigure, millisecondsOfKey } from "./page-work";

const NOTES = 300;
const KEY_MS = 8;

/** The meetings page with several months of notes: a key in its search field, and what is seen while it searches. */
export default function measureMeetings(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
    await signIn(page, world, "Ana Ruiz", "/meetings?view=all");
    await loadNotes(page);
    await page.getByRole("searchbox", { name: "Search meetings" }).click();
    const key = await millisecondsOfKey(page);
    await checkNotesStay(page);
    return [
      { what: "a key in the search field over 300 notes", value: key, unit: "ms", limit: KEY_MS },
      await bareKeyFigure(browser),
    ];
  });
}

const notes = (page: Page) => page.locator('a[href^="/m/"][draggable]');

async function loadNotes(page: Page): Promise<void> {
  await notes(page).first().waitFor();
  // Scrolling to the last note is what brings more of them in, so the count is taken anew each
  // time. The loop ends only at 300 or more, which the world's data must provide.
  while ((await notes(page).count()) < NOTES) {
    await notes(page).last().scrollIntoViewIfNeeded();
    await page.waitForTimeout(50);
  }
}

/** Between two searches the page must never stand empty. */
async function checkNotesStay(page: Page): Promise<void> {
  await page.getByRole("searchbox").fill("");
  await notes(page).filter({ visible: true }).first().waitFor();
  // Left without await on purpose: the page has to be counting frame by frame before the search
  // word is filled in, or a short empty moment could pass unseen.
  const fewest = page.evaluate(async () => {
    let count = Number.POSITIVE_INFINITY;
    while (!location.search.includes("critique") || document.querySelector("[aria-label=Searching]")) {
      await new Promise((resolve) => requestAnimationFrame(resolve));
      count = Math.min(count, document.querySelectorAll('a[href^="/m/"][draggable]').length);
    }
    return count;
  });
  await page.getByRole("searchbox").fill("critique");
  if ((await fewest) === 0) throw new Error("The notes were gone before others were found");
}
