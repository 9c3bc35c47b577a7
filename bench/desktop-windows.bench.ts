/*
 * Measures two things in the client's real windows: the time from releasing a torn-off tab until
 * its text is painted in another window, and how many steps of a dragged window its own page
 * notices. Each round takes a window that is already there before the drag, and tears a new tab
 * off the main window into it. The window of the last round then serves for the second
 * measurement.
 */
import { setTimeout } from "node:timers/promises";
import type { Page } from "@playwright/test";
import { signInDesktop } from "@/service/sessions/sessions";
import { addCanvas } from "./added-canvases";
import { nextWindow, startDesktopClient } from "./desktop-client";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";

const ROUNDS = 5;
const TEXT = "The beta opens on Monday";
const DRAG_STEPS = 60;
const DRAG_MS = 700;

/** What a tab needs that leaves its window for another, and how closely a window follows the pointer. */
export default async function measureDesktopWindows(): Promise<Figure[]> {
  const { world, work } = await openOffice((service) => ({
    token: signInDesktop(service, "user_ana"),
    path: `/m/${addCanvas(service, TEXT).id}`,
  }));
  const { browser, stop } = await startDesktopClient(world.address, work.token);
  try {
    const main = await nextWindow(browser, []);
    // Holds the windows already used, so that `nextWindow` answers with one that no earlier round
    // has filled.
    const known = [main];
    const times: number[] = [];
    for (let round = 0; round <= ROUNDS; round++) {
      const ready = await nextWindow(browser, known);
      known.push(ready);
      const time = await tearOff(main, ready, work.path);
      // Round 0 warms up: six tabs are torn off, and five times count.
      if (round > 0) times.push(time);
    }
    const shown = await stepsShown(known.at(-1) ?? main);
    return [
      {
        what: "from the release of a torn-off tab to its window",
        value: median(times),
        unit: "ms",
        limit: 400,
      },
      { what: "left out of 60 steps of a window", value: DRAG_STEPS - shown, unit: "steps", limit: 10 },
    ];
  } finally {
    await stop();
    await world.remove();
  }
}

async function tearOff(main: Page, ready: Page, path: string): Promise<number> {
  // Every round opens its own tab, since the drag takes it out of the main window.
  await main.evaluate(() => document.querySelector<HTMLElement>("[data-new-tab-button]")?.click());
  await main.evaluate((hash) => {
    location.hash = hash;
    // Listens in the capture phase, ahead of handlers on the elements below. It notes wall-clock
    // time because the other window takes the second reading, and `performance.now()` counts from
    // a different start in each page.
    addEventListener("pointerup", () => Object.assign(window, { releasedAt: Date.now() }), true);
  }, path);
  await main.getByText(TEXT).last().waitFor();
  // Started before the drag and awaited after it, so that the text can't appear unwatched.
  const painted = ready.evaluate(
    (text) =>
      new Promise<number>((resolve) => {
        const timer = setInterval(() => {
          const page = document.querySelector("[role=textbox][aria-label=Document]");
          if (!page?.textContent.includes(text)) return;
          clearInterval(timer);
          // What waits for the frame's end runs once that frame is painted.
          requestAnimationFrame(() => globalThis.setTimeout(() => resolve(Date.now())));
        }, 4);
      }),
    TEXT,
  );
  const { x, y } = await tabOf(main);
  await main.mouse.move(x, y);
  await main.mouse.down();
  await main.mouse.move(x + 50, y + 300, { steps: 20 });
  // This pause doesn't enter the result, which counts from the release.
  await setTimeout(500);
  await main.mouse.up();
  return (
    (await painted) - (await main.evaluate(() => (window as unknown as { releasedAt: number }).releasedAt))
  );
}

/** How many places of a dragged window its own page sees. */
async function stepsShown(page: Page): Promise<number> {
  const { x, y } = await tabOf(page);
  await page.mouse.move(x, y);
  await page.mouse.down();
  // Gets the drag going before the places are counted.
  await page.mouse.move(x + 10, y);
  await page.evaluate(() => {
    // A set keeps each horizontal position once. Should the page see 55 different ones, 60 − 55 =
    // 5 steps are reported as left out.
    const places = new Set<number>();
    Object.assign(window, { places });
    setInterval(() => places.add(window.screenX), 2);
  });
  for (let step = 0; step < DRAG_STEPS; step++) {
    // The pause starts before the move, so the move's own time is part of it: a step takes about
    // 700 / 60 ≈ 11.7 ms, or longer if the move does. The page looks every 2 ms, several times a
    // step.
    const pause = setTimeout(DRAG_MS / DRAG_STEPS);
    // The window goes with the pointer, which therefore is always a little ahead of where it was taken.
    await page.mouse.move(x + 12 + (step % 2), y);
    await pause;
  }
  await page.mouse.up();
  return page.evaluate(() => (window as unknown as { places: Set<number> }).places.size);
}

async function tabOf(page: Page): Promise<{ x: number; y: number }> {
  // The last tab in the page is taken, which in `tearOff` is the one just opened.
  const box = await page.locator("[data-tab-id]").last().boundingBox();
  if (!box) throw new Error("The window has no tabs");
  // A point 40 px in from the left edge, at half the height: a box at (100, 10) that is 30 high
  // gives (140, 25).
  return { x: box.x + 40, y: box.y + box.height / 2 };
}
