/*
 * Measures two costs in a long canvas: a key press with the editor's helpers against one without,
 * and a letter typed into the find bar. The first needs no service: a bundled editor is served to
 * two pages through intercepted requests, and both are timed in turns. The second opens the canvas
 * in the real client, signed in, and types letters one after another. The two run one after the
 * other in the same browser, so neither disturbs the other.
 */
import { readFile } from "node:fs/promises";
import { type Browser, chromium, type Page } from "@playwright/test";
import { openAs, World } from "@/e2e/world";
import { INTERVIEW_NOTES } from "@/service/seeds/documents";
import { findChromium } from "@/tools/find-chromium.mjs";
import { builtScript } from "./built-script";
import { type Figure, median } from "./figure";
import { millisecondsOfKey, placeCaret, workOf } from "./page-work";

const ROUNDS = 7;
const ADDRESS = "http://document.test/";
/** From the most frequent letter to a rare one. */
const LETTERS = ["e", "t", "n", "k"];
/** A letter's matches are counted at once, and painted with the next frame. */
const PAINTED_MS = 200;

/** What links, mentions, pictures, suggestions and the search cost in a canvas of 2,000 blocks. */
export default async function measureDocument(): Promise<Figure[]> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const keyRatio = await measureKey(browser);
    return [
      {
        what: "a key with all that helps in a text, over one without",
        value: keyRatio,
        unit: "×",
        limit: 1.2,
      },
      {
        what: "work of a letter in the find bar",
        value: await measureSearch(browser),
        unit: "ms",
        limit: 30,
      },
    ];
  } finally {
    await browser.close();
  }
}

async function measureKey(browser: Browser): Promise<number> {
  const script = await builtScript("bench/document-editor.ts");
  const style = await readFile("client/editor/canvas-editor/long-documents.css", "utf8");
  const open = async (search: string) => {
    const page = await browser.newPage();
    // Nothing is fetched from a server: a request ending in ".js" gets the bundle, any other the
    // HTML around it. The query stays in the page's address, where the editor's script reads
    // "?plain" to leave out the helpers.
    await page.route(`${ADDRESS}**`, (route) =>
      route.request().url().endsWith(".js")
        ? route.fulfill({ contentType: "text/javascript", body: script })
        : route.fulfill({
            contentType: "text/html",
            body: `<!doctype html><meta charset="utf-8"><style>${style} .notes-editor { white-space: break-spaces; outline: none }</style><body><script type="module" src="/editor.js"></script></body>`,
          }),
    );
    await page.goto(ADDRESS + search);
    await placeCaret(page, "They write everything down twice");
    return page;
  };
  // Both pages stay open throughout, so that each round can time them directly after each other.
  const [full, plain] = [await open(""), await open("?plain")];
  const ratios: number[] = [];
  for (let round = 0; round <= ROUNDS; round++) {
    // The ratio is formed within a round, so that a slow moment of the machine weighs on both
    // sides. 6 ms against 5 ms gives 1.2, exactly the limit.
    const [fullKey, plainKey] = [await millisecondsOfKey(full), await millisecondsOfKey(plain)];
    // The first round warms up.
    if (round > 0) ratios.push(fullKey / plainKey);
  }
  return median(ratios);
}

async function measureSearch(browser: Browser): Promise<number> {
  const world = await World.create();
  try {
    const page = await openAs(browser, world, "Ana Ruiz");
    await page.goto(`${world.address}/m/${INTERVIEW_NOTES}`);
    await placeCaret(page, "They write everything down twice");
    await page.keyboard.press("Control+F");
    await page.getByPlaceholder("Find in document...").waitFor();
    // Its result is dropped: the first search only warms up.
    await search(page, "e");
    const work: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      // Seven rounds of four letters give 28 values, and the median is taken over all of them
      // together. No letter follows itself, so every press changes what is searched for.
      for (const letter of LETTERS) work.push(await search(page, letter));
    }
    return median(work);
  } finally {
    await world.remove();
  }
}

async function search(page: Page, letter: string): Promise<number> {
  // Takes the place of the letter before.
  await page.keyboard.press("Control+A");
  // Lets the work of selecting, and what is left of the letter before, finish ahead of the
  // measurement.
  await page.waitForTimeout(PAINTED_MS);
  return workOf(page, async () => {
    // The wait belongs to the measured part, because the matches are painted only after the key
    // press has been handled.
    await page.keyboard.press(letter);
    await page.waitForTimeout(PAINTED_MS);
  });
}
