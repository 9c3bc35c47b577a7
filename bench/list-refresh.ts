import { chromium, type Page, type Route } from "@playwright/test";
import { HOUR_MS } from "@/shared/durations";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openBuiltView } from "./built-view";
import { median } from "./figure";
import { nextFrame, workOf } from "./page-work";

const ROUNDS = 15;
const PAGES = 10;
const PAGE_SIZE = 50;
const LIST = "**/api/canvas/?**";

interface Refresh {
  /** What the page works on an answer, beyond fetching it. */
  readonly workMs: number;
  readonly drawnRows: number;
}

/**
 * Loads ten pages of a list that `mountList` shows, and has it ask for them again.
 * @param record What the list holds at a place; `answer` counts the answers up.
 */
export async function measureRefresh(
  view: string,
  record: (index: number, answer: number) => object,
): Promise<Refresh> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    let answers = 0;
    await page.route(LIST, (route) => {
      const place = Number(new URL(route.request().url()).searchParams.get("after") ?? 0);
      if (place === 0) answers++;
      return answerPage(route, place, (index) => record(index, answers));
    });
    await openBuiltView(page, view);
    await loadAll(page);

    const fetched: number[] = [];
    const asked: number[] = [];
    const drawn: number[] = [];
    // By turns, so that what else the machine does weighs on both alike.
    for (let round = 0; round < ROUNDS; round++) {
      fetched.push(await workOf(page, () => fetchAll(page)));
      const before = await drawnRows(page);
      asked.push(await workOf(page, () => askAgain(page)));
      drawn.push((await drawnRows(page)) - before);
    }
    return { workMs: Math.max(0, median(asked) - median(fetched)), drawnRows: median(drawn) };
  } finally {
    await browser.close();
  }
}

const drawnRows = (page: Page) => page.evaluate(() => window.drawnRows);

async function loadAll(page: Page): Promise<void> {
  const rows = page.locator("tr[data-row-id]");
  await rows.first().waitFor({ state: "attached" });
  while ((await rows.count()) < PAGES * PAGE_SIZE) {
    await rows.last().scrollIntoViewIfNeeded();
    await page.waitForTimeout(50);
  }
}

async function askAgain(page: Page): Promise<void> {
  const last = page.waitForResponse((response) => response.url().includes(`after=${PAGES - 1}`));
  // Looking for the button by its name would take longer than what is measured.
  await page.evaluate(() => document.querySelector<HTMLElement>("#again")?.click());
  await (await last).finished();
  await nextFrame(page);
}

async function fetchAll(page: Page): Promise<void> {
  await page.evaluate(async (pages) => {
    for (let after = 0; after < pages; after++) await (await fetch(`/api/canvas/?after=${after}`)).json();
  }, PAGES);
  await nextFrame(page);
}

function answerPage(route: Route, place: number, record: (index: number) => object): Promise<void> {
  return route.fulfill({
    json: {
      data: Array.from({ length: PAGE_SIZE }, (_, index) => record(place * PAGE_SIZE + index)),
      page_info: { has_next_page: place < PAGES - 1, end_cursor: String(place + 1) },
    },
  });
}

const ana = { id: "user_ana", full_name: "Ana Ruiz", email: "ana@northwind.example", type: "user" };
export const ben = { ...ana, id: "user_ben", full_name: "Ben Okafor" };

/** As much as the service says of any canvas in a list. */
export function listedCanvas(index: number) {
  const created_at = new Date(Date.UTC(2026, 11, 31) - index * HOUR_MS).toISOString();
  const grant = { permission_level: "owner", source: "creator" };
  return {
    id: `memo_${index}`,
    type: "out",
    canvas_type: "workflow_run",
    title: `Run ${index}`,
    created_at,
    updated_at: created_at,
    creator: ana,
    permissions: [ana, ben].map((person) => ({ ...grant, grantee_type: "user", grantee_user: person })),
    external_origins: [],
    action_items: [],
    attached_agents: [],
  };
}
