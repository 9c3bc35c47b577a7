import type { Page } from "@playwright/test";
import { signIn } from "@/e2e/world";
import { type Figure, median } from "./figure";
import { inBrowser } from "./in-browser";
import { nextFrame, workOf } from "./page-work";

const CANVASES = 1000;
const STEPS = 100;
const WHEEL_PX = 200;
const FRAME_MS = 16;
const TICKS = 15;
const TICK_MS = 50;

/** The library of a large organisation, scrolled through once so that all of it is loaded. */
export default function measureLibrary(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
    await signIn(page, world, "Ada Berg");
    await page.goto(`${world.address}/library`);
    await loadAll(page);
    await page.mouse.move(800, 500);

    const scrolled: number[] = [];
    for (let step = 0; step < STEPS; step++) scrolled.push(await workOf(page, () => scroll(page)));
    // Found beforehand and pressed without the pointer's way there, which would both count as work.
    const boxes = await page.locator("tr[data-row-id] [data-slot=checkbox]").elementHandles();
    const ticked: number[] = [];
    for (const box of boxes.slice(0, TICKS)) {
      const tick = async () => {
        await box.evaluate((element: HTMLElement) => element.click());
        await nextFrame(page);
      };
      ticked.push(await workOf(page, tick));
    }
    return [
      { what: "a frame of scrolling 1,000 canvases", value: median(scrolled), unit: "ms", limit: FRAME_MS },
      { what: "ticking one of them", value: median(ticked), unit: "ms", limit: TICK_MS },
    ];
  });
}

async function loadAll(page: Page): Promise<void> {
  const rows = page.locator("tr[data-row-id]");
  await rows.first().waitFor();
  while ((await rows.count()) < CANVASES) {
    await rows.last().scrollIntoViewIfNeeded();
    await page.waitForTimeout(50);
  }
}

async function scroll(page: Page): Promise<void> {
  await page.mouse.wheel(0, -WHEEL_PX);
  await nextFrame(page);
}
