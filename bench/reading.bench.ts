import type { Page } from "@playwright/test";
import { openFile, openTours } from "./chat-files";
import { type Figure, median, roundsOf } from "./figure";
import { inBrowser } from "./in-browser";
import { longestTaskOf } from "./page-work";

const ROUNDS = 5;
const ZOOM_STEPS = 40;

/** How soon a long PDF and a long code file can be read, and whether pages follow the fingers that zoom them. */
export default function measureReading(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const rounds = await roundsOf(ROUNDS, async () => {
      const page = await openTours(browser, world);
      // What the page itself still loads would be measured too.
      await page.waitForTimeout(2_000);
      // The text over a page comes once that is drawn.
      const pdfMs = await openFile(page, "Handbook.pdf", ".pdfViewer .textLayer span");
      const zoomTaskMs = await longestTaskOf(page, () => zoomPages(page));
      const codeMs = await openFile(page, "tour-rules.ts", "[data-text-line-number]");
      await page.context().close();
      return { pdfMs, codeMs, zoomTaskMs };
    });
    const middle = (name: keyof (typeof rounds)[number]) => median(rounds.map((round) => round[name]));
    return [
      {
        what: "a PDF of 60 pages, from the click to its first page",
        value: middle("pdfMs"),
        unit: "ms",
        limit: 1_000,
      },
      { what: "a code file of 20,000 lines", value: middle("codeMs"), unit: "ms", limit: 1_000 },
      {
        what: "the longest task while the PDF's pages are zoomed",
        value: middle("zoomTaskMs"),
        unit: "ms",
        limit: 50,
      },
    ];
  });
}

async function zoomPages(page: Page): Promise<void> {
  await page.evaluate(async (steps) => {
    const pages = document.querySelector(".pdfViewer");
    const { left = 0, top = 0 } = pages?.parentElement?.getBoundingClientRect() ?? {};
    for (let step = 0; step < steps; step++) {
      const deltaY = step < steps / 2 ? -4 : 4;
      const place = { clientX: left + 200, clientY: top + 200 };
      pages?.dispatchEvent(
        new WheelEvent("wheel", { ...place, deltaY, ctrlKey: true, bubbles: true, cancelable: true }),
      );
      await new Promise(requestAnimationFrame);
    }
    // Then the pages are drawn anew.
    await new Promise((resolve) => setTimeout(resolve, 1_000));
  }, ZOOM_STEPS);
}
