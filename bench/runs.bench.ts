import { chromium, type Page, type Route } from "@playwright/test";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openBuiltView } from "./built-view";
import { type Figure, median } from "./figure";
import { workOf } from "./page-work";

const ROUNDS = 9;
const PAGES = 10;
const PAGE_SIZE = 50;
const LIST = "**/api/canvas/?**";

/** 500 runs of an automation are loaded: what it costs the page, beyond fetching, to hear that nothing is new. */
export default async function measureRuns(): Promise<Figure[]> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
    await page.route(LIST, answer);
    await openBuiltView(page, "bench/run-list.tsx");
    await loadAll(page);

    const fetched: number[] = [];
    for (let round = 0; round < ROUNDS; round++) fetched.push(await workOf(page, () => fetchAll(page)));
    const drawnBefore = await page.title();
    const asked: number[] = [];
    for (let round = 0; round < ROUNDS; round++) asked.push(await workOf(page, () => askAgain(page)));
    const drawnRows = Number(await page.title()) - Number(drawnBefore);
    if (drawnRows > 0) throw new Error(`Answers without news drew ${drawnRows} rows`);

    const work = Math.max(0, median(asked) - median(fetched));
    return [{ what: "an answer without news below 500 runs", value: work, unit: "ms", limit: 16 }];
  } finally {
    await browser.close();
  }
}

async function loadAll(page: Page): Promise<void> {
  const rows = page.locator("tr[data-row-id]");
  await rows.first().waitFor();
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
  await settle(page);
}

async function fetchAll(page: Page): Promise<void> {
  await page.evaluate(async (pages) => {
    for (let after = 0; after < pages; after++) await (await fetch(`/api/canvas/?after=${after}`)).json();
  }, PAGES);
  await settle(page);
}

async function settle(page: Page): Promise<void> {
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
}

function answer(route: Route): Promise<void> {
  const place = Number(new URL(route.request().url()).searchParams.get("after") ?? 0);
  return route.fulfill({
    json: {
      data: Array.from({ length: PAGE_SIZE }, (_, index) => run(place * PAGE_SIZE + index)),
      page_info: { has_next_page: place < PAGES - 1, end_cursor: String(place + 1) },
    },
  });
}

const ana = { id: "user_ana", full_name: "Ana Ruiz", email: "ana@northwind.example", type: "user" };
const ben = { ...ana, id: "user_ben", full_name: "Ben Okafor" };

/** As much as the service says of a run. */
function run(index: number) {
  const created_at = new Date(Date.UTC(2026, 11, 31) - index * 3_600_000).toISOString();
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
    blueprint: { id: "blueprint_1", canvas_id: "memo_1", memory_canvas_id: null },
    blueprint_workflow_run: { id: `run_${index}`, canvas_id: `memo_${index}`, created_at },
    agent_execution: {
      status: "completed",
      status_message: "2 issues blocked, 5 done",
      created_at,
      status_changed_at: created_at,
      invoked_by_user: ben,
      state: null,
    },
  };
}
