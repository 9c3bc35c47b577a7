/*
 * Times how long the dialog with an edit's changes takes to show, for a small and a total change
 * of the same long canvas. sowEdits stores the plan and a second canvas that carries two proposed
 * edits of it. The page opens on that second canvas, where compareMs presses one of the buttons
 * again and again, closes the dialog between rounds and returns the median.
 */
import { chromium, type Page } from "@playwright/test";
import type { ActionItemAction } from "@/api/types";
import { openAs } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { newItem } from "../service/action-items/new-item";
import { actionItems } from "../service/records/action-items";
import { canvasId, EVERYONE, sowCanvas } from "../service/seeds/canvas-seed";
import type { Store } from "../service/store/store";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";

const ROUNDS = 7;
const LIMIT_MS = 500;
const SIZE = 100_000;
const WORDS =
  "the team writes about plans and dates every week while others read what has changed since then";
const PLAN = canvasId("longplan");
const CARDS = canvasId("longcards");

/** Until an edit of a long canvas stands beside the canvas as it is, from the press on its card's button. */
export default async function measureComparisons(): Promise<Figure[]> {
  const { world } = await openOffice(({ store }) => sowEdits(store));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await openAs(browser, world, "Ana Ruiz", `/m/${CARDS}`);
    // Waits for the second button, so that both are there: compareMs would wait without end for
    // the dialog of a missing one.
    await page.locator("[data-action=view-diff]").nth(1).waitFor();
    return [
      { what: "a word in 100,000 characters", value: await compareMs(page, 0), unit: "ms", limit: LIMIT_MS },
      { what: "100,000 characters rewritten", value: await compareMs(page, 1), unit: "ms", limit: LIMIT_MS },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

function sowEdits(store: Store): void {
  const canvas = { creator_id: "user_ana", grants: [EVERYONE], updated_at: "2026-12-01T10:00:00.000Z" };
  // The same string becomes the plan's content and the old text of the full edit, so the two agree
  // letter by letter.
  const text = longText(1);
  sowCanvas(store, {
    ...canvas,
    id: PLAN,
    title: "A long plan",
    content: `${text}\n\nIt opens on Monday.\n`,
  });
  sowCanvas(store, { ...canvas, id: CARDS, title: "Edits of it", content: "Two edits of a long plan.\n" });
  // compareMs picks the buttons by place, 0 for the word and 1 for the whole text, so this order
  // has to match its callers.
  const edits = {
    word: { old_str: "opens on Monday", new_str: "opens on Friday" },
    all: { old_str: text, new_str: longText(2) },
  };
  for (const [name, edit] of Object.entries(edits)) {
    const canvas_reference = { id: PLAN, title: "A long plan" };
    const action: ActionItemAction = { type: "canvas_edit", canvas_reference, context_excerpt: "", ...edit };
    const item = newItem(`action_item_${name}`, action, canvas.updated_at);
    actionItems(store).put({ id: item.id, canvas_id: CARDS, chat_id: null, item });
  }
}

/** Paragraphs of the same words, in an order of their own for each seed. */
function longText(seed: number): string {
  const words = WORDS.split(" ");
  // The seed must not be 0, or the state stays 0 and each word is the first. Seed 1 gives 16807,
  // whose remainder by 17 words is 11, so that text begins with "read".
  let state = seed;
  const next = () => {
    state = (state * 16807) % 2147483647;
    return words[state % words.length];
  };
  const paragraphs: string[] = [];
  // Counts the paragraph just made, without the blank lines between, so the text ends up a little
  // over 100,000 characters.
  for (let length = 0; length < SIZE; length += paragraphs.at(-1)?.length ?? 0) {
    paragraphs.push(Array.from({ length: 40 }, next).join(" "));
  }
  return paragraphs.join("\n\n");
}

async function compareMs(page: Page, place: number): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round <= ROUNDS; round++) {
    const time = await page.evaluate(async (place) => {
      const button = document.querySelectorAll<HTMLElement>("[data-action=view-diff]")[place];
      const started = performance.now();
      for (const type of ["mousedown", "mouseup", "click"]) {
        button?.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true }));
      }
      while (!document.querySelector("[role=dialog] ins")) await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      return performance.now() - started;
    }, place);
    // The first round loads what compares.
    if (round > 0) times.push(time);
    // The next round takes any ins in a dialog as its own, so the old dialog has to be gone first.
    await page.keyboard.press("Escape");
    await page.getByRole("dialog").waitFor({ state: "detached" });
  }
  return median(times);
}
