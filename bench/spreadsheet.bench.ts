import { type Browser, chromium } from "@playwright/test";
import { World } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openFile, openTours } from "./chat-files";
import { type Figure, median } from "./figure";
import { workOf } from "./page-work";

const ROUNDS = 5;
const ROWS = "[role=tabpanel] tbody tr";

/** How soon a text of 100,000 rows is a table, and what the rows cost that follow those in sight. */
export default async function measureSpreadsheet(): Promise<Figure[]> {
  const world = await World.create();
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const rounds: Opening[] = [];
    // The first round warms up.
    for (let round = 0; round <= ROUNDS; round++) rounds.push(await openReadings(browser, world));
    const measured = rounds.slice(1);
    return [
      {
        what: "a text of 100,000 rows, from the click to its first rows",
        value: median(measured.map(({ firstRowsMs }) => firstRowsMs)),
        unit: "ms",
        limit: 1_000,
      },
      {
        what: "the work on its further rows, over some ten frames",
        value: median(measured.map(({ furtherRowsMs }) => furtherRowsMs)),
        unit: "ms",
        limit: 300,
      },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

interface Opening {
  readonly firstRowsMs: number;
  /** The processor's time, whatever else the machine does. */
  readonly furtherRowsMs: number;
}

/** Opens the file from its chat, in a browser that has never shown a spreadsheet. */
async function openReadings(browser: Browser, world: World): Promise<Opening> {
  const page = await openTours(browser, world);
  const firstRowsMs = await openFile(page, "tide-readings.csv", ROWS);
  const furtherRowsMs = await workOf(page, () =>
    page.waitForFunction((rows) => document.querySelectorAll(rows).length === 1_000, ROWS),
  );
  await page.context().close();
  return { firstRowsMs, furtherRowsMs };
}
