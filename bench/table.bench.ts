/*
 * Takes a long table through three acts, adding rows, scrolling and dragging a column's edge, and
 * reads the browser's counter of task time before and after each. The order matters: the list is
 * filled nearly to its end unmeasured, the last rows are added, and only then is the full list
 * scrolled and dragged.
 */
import { type CDPSession, chromium, type Page } from "@playwright/test";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openBuiltView } from "./built-view";
import { type Figure, median } from "./figure";
import { nextFrame } from "./page-work";

const STEPS = 60;
const WHEEL_PX = 200;
const FRAME_MS = 16;

/** A list of 1,000 rows with a link, a box and a menu each: what the page's one thread works for a frame of it. */
export default async function measureTable(): Promise<Figure[]> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage({ viewport: { width: 1200, height: 800 } });
    await openBuiltView(page, "bench/long-table.tsx");
    const session = await page.context().newCDPSession(page);
    // Thread time leaves out what other programs take meanwhile.
    await session.send("Performance.enable", { timeDomain: "threadTicks" });
    const work = (act: () => Promise<void>) => millisecondsOfWork(page, session, act);

    await press(page, "Nearly all");
    const added = await work(() => press(page, "One page more"));
    // The wheel scrolls what lies under the pointer, so the pointer has to be over the table
    // first.
    await page.mouse.move(600, 400);
    const scrolled: number[] = [];
    for (let step = 0; step < STEPS; step++) scrolled.push(await work(() => page.mouse.wheel(0, WHEEL_PX)));

    const edge = await page.getByRole("separator").first().boundingBox();
    if (!edge) throw new Error("No column can be resized");
    await page.mouse.move(edge.x + edge.width / 2, edge.y + edge.height / 2);
    await page.mouse.down();
    const dragged: number[] = [];
    // Starts at 1 and goes one pixel further left each time, to 60 pixels from the edge, so that
    // every move changes the width asked for.
    for (let step = 1; step <= STEPS; step++) {
      dragged.push(await work(() => page.mouse.move(edge.x - step, edge.y)));
    }
    await page.mouse.up();

    return [
      { what: "a frame of scrolling 1,000 rows", value: median(scrolled), unit: "ms", limit: FRAME_MS },
      { what: "a frame of dragging a column's edge in them", value: median(dragged), unit: "ms" },
      { what: "50 rows more", value: added, unit: "ms" },
    ];
  } finally {
    await browser.close();
  }
}

/** Without the pointer's way to the button, which would count as work. */
async function press(page: Page, name: string): Promise<void> {
  await page.getByRole("button", { name }).dispatchEvent("click");
}

async function millisecondsOfWork(
  page: Page,
  session: CDPSession,
  act: () => Promise<void>,
): Promise<number> {
  const before = await threadMs(session);
  await act();
  // The frame comes before the second reading, so that the drawing which the act causes is
  // counted.
  await nextFrame(page);
  return (await threadMs(session)) - before;
}

async function threadMs(session: CDPSession): Promise<number> {
  const { metrics } = await session.send("Performance.getMetrics");
  // The metric is in seconds: readings of 1.250 and 1.262 make 12 ms. If it is absent, the figure
  // becomes NaN and does not pass for 0.
  return (metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN) * 1000;
}
