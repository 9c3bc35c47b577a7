/*
 * Measures in Chromium how proposed changes slow down the writing of a text. It sows a copy of the
 * bug round's canvas that keeps a single change, opens both as the same person, and divides the
 * median key time in the crowded one by that in the copy. Two more figures need the crowded page
 * alone: a key while a card's menu shows, over one while it doesn't, and the time from going back
 * to the canvas until its first card can be edited. The figures share these two pages and are
 * therefore taken one after another.
 */
import { type Browser, chromium, type Page } from "@playwright/test";
import { openAs, type World } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { actionItems, actionItemsOf } from "../service/records/action-items";
import { canvases } from "../service/records/canvases";
import { canvasId } from "../service/seeds/canvas-seed";
import { BUG_ROUND } from "../service/seeds/proposed-changes";
import type { Store } from "../service/store/store";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";
import { millisecondsOfKey, placeCaret, writtenText } from "./page-work";

/**
 * Rounds that count. The loops over keys run from 0 through 7, eight rounds of which the first is
 * dropped; `firstCardMs` runs seven and keeps them all.
 */
const ROUNDS = 7;
const ONE_BUG = canvasId("onebug");
const TEXT = "Everything that came up in the bug round";
const FIRST_CARD = "Menu closes too early in the sidebar";

/** What 100 proposed changes under a text cost whoever writes there. */
export default async function measureActionItems(): Promise<Figure[]> {
  const { world } = await openOffice(({ store }) => sowOneBug(store));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const all = await openCanvas(browser, world, BUG_ROUND);
    const one = await openCanvas(browser, world, ONE_BUG);
    // Puts the caret at the same text in both canvases and returns how many times as long a key
    // takes in the crowded one: medians of 12 ms and 10 ms give 1.2, which is the limit.
    const keyOver = async (text: string) => {
      await placeCaret(all, text);
      await placeCaret(one, text);
      const keys = { all: [] as number[], one: [] as number[] };
      for (let round = 0; round <= ROUNDS; round++) {
        // The second key waits for the first, so the two pages don't compete for the processor,
        // and taking both in each round spreads a slow spell of the machine over both lists.
        const [withAll, withOne] = [await millisecondsOfKey(all), await millisecondsOfKey(one)];
        // The first round warms up.
        if (round === 0) continue;
        keys.all.push(withAll);
        keys.one.push(withOne);
      }
      return median(keys.all) / median(keys.one);
    };
    // The awaits run in the order of the list. The last figure leaves the canvas again and again,
    // so it comes after those that need a caret in it.
    return [
      {
        what: "a key in a card with 99 others, over one without",
        value: await keyOver(FIRST_CARD),
        unit: "×",
        limit: 1.2,
      },
      {
        what: "a key in the text above 100 cards, over one",
        value: await keyOver(TEXT),
        unit: "×",
        limit: 1.2,
      },
      {
        what: "a key in a card with its menu on show, over one without",
        value: await keyWithMenu(all),
        unit: "×",
        limit: 1.2,
      },
      {
        what: "until the first of 100 cards takes typing",
        value: await firstCardMs(all),
        unit: "ms",
        limit: 1000,
      },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

/** The pointer rests on the card, or beside the text. */
async function keyWithMenu(page: Page): Promise<number> {
  // The caret stays in the card for both kinds of key; only the pointer moves, so the menu is what
  // differs.
  await placeCaret(page, FIRST_CARD);
  const menu = page.getByRole("toolbar", { name: "Proposed change" });
  const keys = { shown: [] as number[], away: [] as number[] };
  for (let round = 0; round <= ROUNDS; round++) {
    await writtenText(page, FIRST_CARD).hover();
    await menu.waitFor();
    const shown = await millisecondsOfKey(page);
    await page.mouse.move(0, 0);
    // Waits until the menu has left the document, or the key meant to be without it would still be
    // measured beside it.
    await menu.waitFor({ state: "detached" });
    const away = await millisecondsOfKey(page);
    // The first round warms up.
    if (round === 0) continue;
    keys.shown.push(shown);
    keys.away.push(away);
  }
  return median(keys.shown) / median(keys.away);
}

/** The same canvas with the first of its changes alone. */
function sowOneBug(store: Store): void {
  const canvas = canvases(store).get(BUG_ROUND);
  const [bug] = actionItemsOf(store, BUG_ROUND);
  // Stops here if the seeds lack the canvas or its changes, before a page waits for a card that
  // can't come.
  if (!canvas || !bug) throw new Error("The bug round isn't there");
  const id = "action_item_alone";
  canvases(store).put({ ...canvas, id: ONE_BUG });
  // The id stands both on the record and inside its `item`, so both are replaced; otherwise the
  // copy would still carry the id of the change it was made from.
  actionItems(store).put({ ...bug, id, canvas_id: ONE_BUG, item: { ...bug.item, id } });
}

async function openCanvas(browser: Browser, world: World, canvas: string): Promise<Page> {
  const page = await openAs(browser, world, "Ben Okafor", `/m/${canvas}`);
  await writtenText(page, FIRST_CARD).waitFor();
  return page;
}

/** From the step back to the canvas, in a window that has shown cards before. */
async function firstCardMs(page: Page): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    await page.getByRole("link", { name: "Home" }).first().click();
    await page.waitForURL("**/home");
    // The old cards have to be gone first, or the loop below could find one at once and report
    // almost no time.
    await page.waitForFunction(() => !document.querySelector(".zr_action_item"));
    times.push(
      await page.evaluate(async () => {
        const started = performance.now();
        // Timed inside the page, so the way between the test and the browser doesn't count. The
        // script outlives the step back only while that stays within one document; a full load
        // would end it. The loop looks once a frame, so a time is exact to about a frame.
        history.back();
        while (!document.querySelector<HTMLElement>(".zr_action_item .zr_text")?.isContentEditable) {
          await new Promise(requestAnimationFrame);
        }
        return performance.now() - started;
      }),
    );
  }
  return median(times);
}
