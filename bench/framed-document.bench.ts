/*
 * Measures how soon a word-processor document appears after the click on its file, and how much
 * work each step of zooming it causes. Every round opens the page anew, clicks the file, waits for
 * its pages and then turns the wheel over the frame with Control held. The document lives in an
 * iframe, so work is taken both there and in the window around it. A round passes on only its
 * slowest step, and the figures are medians over the rounds.
 */
import type { Browser } from "@playwright/test";
import type { World } from "@/e2e/world";
import { openTours } from "./chat-files";
import { type Figure, median, roundsOf } from "./figure";
import { inBrowser } from "./in-browser";
import { nextFrame, workOf } from "./page-work";

const ROUNDS = 5;
const ZOOM_STEPS = 12;
const WHEEL_TURN_PX = 10;

/** A word-processor document in its frame: how soon it is there, and whether it keeps up with the wheel. */
export default function measureFramedDocument(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const measured = await roundsOf(ROUNDS, () => viewOffer(browser, world));
    return [
      {
        what: "a word-processor document, from the click to its pages",
        value: median(measured.map(({ openedMs }) => openedMs)),
        unit: "ms",
      },
      {
        what: "the most work of a step while it is zoomed",
        value: median(measured.map(({ slowestStepMs }) => slowestStepMs)),
        unit: "ms",
        limit: 50,
      },
    ];
  });
}

interface Viewing {
  readonly openedMs: number;
  readonly slowestStepMs: number;
}

async function viewOffer(browser: Browser, world: World): Promise<Viewing> {
  const page = await openTours(browser, world);
  const file = page.getByText("Offer.docx").first();
  await file.scrollIntoViewIfNeeded();
  // Click and clock both run in the page, so Playwright's own delay stays out. The wait looks once
  // a frame until the pager shows its text.
  const openedMs = await file.evaluate(async (card) => {
    const start = performance.now();
    (card as HTMLElement).click();
    // The pager knows how many there are once they are drawn.
    while (!document.body.textContent.includes("1 of 4")) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });

  const frame = page.locator("iframe").last();
  // The frame itself is needed, and not just its element, to measure work inside the document.
  // Without it or its place there is nothing to zoom, hence the error below.
  const framed = await (await frame.elementHandle())?.contentFrame();
  const place = await frame.boundingBox();
  if (!framed || !place) throw new Error("The document isn't shown");
  // Wheel events go to whatever lies under the pointer, so it has to rest on the frame before the
  // first turn.
  await page.mouse.move(place.x + place.width / 2, place.y + place.height / 2);
  await page.keyboard.down("Control");
  const steps: number[] = [];
  for (let step = 0; step < ZOOM_STEPS; step++) {
    const turn = async () => {
      // Steps 0 to 5 turn the wheel one way and 6 to 11 the other, by 10 px each, so the turns
      // cancel out at the end.
      await page.mouse.wheel(0, step < ZOOM_STEPS / 2 ? -WHEEL_TURN_PX : WHEEL_TURN_PX);
      // The document draws itself anew, and then tells the window.
      await nextFrame(framed);
      await nextFrame(page);
    };
    let drawing = 0;
    // The measurements are nested so that one turn of the wheel serves both: the inner one takes
    // the document's work, the outer one the window's.
    const following = await workOf(page, async () => {
      drawing = await workOf(framed, turn);
    });
    // The larger of the two counts, not their sum: 30 ms in the document and 12 ms in the window
    // make a step of 30 ms.
    steps.push(Math.max(drawing, following));
  }
  await page.context().close();
  return { openedMs, slowestStepMs: Math.max(...steps) };
}
