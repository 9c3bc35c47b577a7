import type { Browser } from "@playwright/test";
import type { World } from "@/e2e/world";
import { openFile, openTours } from "./chat-files";
import { type Figure, median, roundsOf } from "./figure";
import { inBrowser } from "./in-browser";
import { workOf } from "./page-work";

const ROUNDS = 5;
const ROWS = "[role=tabpanel] tbody tr";

/** How soon a text of 100,000 rows is a table, and what the rows cost that follow those in sight. */
export default function measureSpreadsheet(): Promise<Figure[]> {
  return inBrowser(async (browser, world) => {
    const measured = await roundsOf(ROUNDS, () => openReadings(browser, world));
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
  });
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
