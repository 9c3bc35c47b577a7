import type { Browser, Page } from "@playwright/test";
import { signIn, type World } from "@/e2e/world";
import { INTERVIEW_NOTES } from "@/service/seeds/documents";
import { openBareEditor, openBareText } from "./bare-page";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { millisecondsOfKey, placeCaret, workOf } from "./page-work";
import { workOfVisitedTab } from "./visited-tab";

const OPENINGS = 5;
const ROUNDS = 5;

/** What follows once the text stands there, such as the service's answer, is part of opening it. */
const SETTLED_MS = 2000;

/**
 * The canvas of 2,000 blocks: how soon it can be written in, and what opening it and a key in it cost, alone and while
 * somebody else types too. Both are compared with an editor that does nothing but edit the same text.
 */
export default function measureCanvas(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const ana = await signedIn(browser, world, "Ana Ruiz");
    const ben = await signedIn(browser, world, "Ben Okafor");
    const bare = await openBareEditor(browser, "interviews");

    const openings: number[] = [];
    for (let count = 0; count < OPENINGS; count++) openings.push(await millisecondsToOpen(ana, world));
    const openingWork: number[] = [];
    const bareOpeningWork: number[] = [];
    for (let count = 0; count < OPENINGS; count++) {
      openingWork.push(await workOfOpening(ana, () => millisecondsToOpen(ana, world)));
      bareOpeningWork.push(await workOfOpening(bare, () => openBareText(bare, "interviews")));
    }
    await millisecondsToOpen(ben, world);
    const tabWork = await workOfVisitedTab(ana);

    await placeCaret(ana, "They write everything down twice");
    await placeCaret(ben, "To find last year's decision");
    await placeCaret(bare, "They write everything down twice");
    const keys = { alone: [] as number[], shared: [] as number[], bare: [] as number[] };
    for (let round = 0; round <= ROUNDS; round++) {
      const alone = await millisecondsOfKey(ana);
      const [shared] = await Promise.all([millisecondsOfKey(ana), millisecondsOfKey(ben)]);
      const bareKey = await millisecondsOfKey(bare);
      // The first round warms up.
      if (round === 0) continue;
      keys.alone.push(alone);
      keys.shared.push(shared);
      keys.bare.push(bareKey);
    }

    const [opening, bareOpening] = [median(openingWork), median(bareOpeningWork)];
    const [alone, shared, bareKey] = [median(keys.alone), median(keys.shared), median(keys.bare)];
    return [
      { what: "2,000 blocks open and editable", value: median(openings), unit: "ms", limit: 1000 },
      { what: "work of opening them", value: opening, unit: "ms" },
      { what: "that, over the work of a bare editor", value: opening / bareOpening, unit: "×", limit: 3.5 },
      { what: "work until they are back from under another tab", value: tabWork, unit: "ms", limit: 50 },
      { what: "work of a key in a bare editor", value: bareKey, unit: "ms" },
      { what: "a key, over one in a bare editor", value: alone / bareKey, unit: "×", limit: 1.6 },
      { what: "the same while somebody else types", value: shared / bareKey, unit: "×", limit: 1.8 },
    ];
  });
}

async function signedIn(browser: Browser, world: World, name: string): Promise<Page> {
  const page = await (await browser.newContext()).newPage();
  await signIn(page, world, name);
  return page;
}

/** From the call for the page until its last block stands in an editor that takes keys. */
async function millisecondsToOpen(page: Page, world: World): Promise<number> {
  await page.goto(`${world.address}/m/${INTERVIEW_NOTES}`, { waitUntil: "commit" });
  const opened = await page.waitForFunction(() => {
    const editor = document.querySelector("[contenteditable=true]");
    return editor && editor.childElementCount > 1000 && performance.now();
  });
  return Number(await opened.jsonValue());
}

async function workOfOpening(page: Page, open: () => Promise<unknown>): Promise<number> {
  // Nothing of the page before counts.
  await page.goto("about:blank");
  return workOf(page, async () => {
    await open();
    await page.waitForTimeout(SETTLED_MS);
  });
}
