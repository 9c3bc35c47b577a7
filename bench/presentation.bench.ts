/*
 * Reads and draws one sample deck five times in a browser page. The page fetches the deck from an
 * address that is answered here from the disk, and the function that measures comes with the built
 * view, so it is waited for before the first call.
 */
import { readFileSync } from "node:fs";
import { chromium } from "@playwright/test";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openBuiltView } from "./built-view";
import { type Figure, median } from "./figure";

const DECK = "service/seeds/sample-files/season.pptx";
const DRAWN_MS = 200;
const ROUNDS = 5;

/** A deck with a chart, a table, groups and pictures: how long it is read, and its slowest slide drawn. */
export default async function measurePresentation(): Promise<Figure[]> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await page.route("**/deck", (route) => route.fulfill({ body: readFileSync(DECK) }));
    await openBuiltView(page, "bench/drawn-slides.ts");
    await page.waitForFunction(() => "measureSlides" in window);
    const rounds = [];
    for (let round = 0; round < ROUNDS; round++) {
      rounds.push(await page.evaluate(() => window.measureSlides("/deck")));
    }
    // No round is dropped. Slowest slides of 90, 120, 100, 95 and 110 ms in the five rounds give
    // 100.
    return [
      { what: "reading a deck of 20 slides", value: median(rounds.map(({ read }) => read)), unit: "ms" },
      {
        what: "its slowest slide drawn",
        value: median(rounds.map(({ drawn }) => Math.max(...drawn))),
        unit: "ms",
        limit: DRAWN_MS,
      },
    ];
  } finally {
    await browser.close();
  }
}
