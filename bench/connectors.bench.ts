import { chromium, type Page } from "@playwright/test";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openBuiltView } from "./built-view";
import { type Figure, median } from "./figure";
import { nextFrame, workOf } from "./page-work";

const ROUNDS = 9;
const LIST = "**/api/connections?**";
/** The catalogue, and as many connections as a colleague may share. */
const CONNECTIONS = 180;

/** Sixty cards wait for what becomes of a connect: what an answer without news costs the page, beyond fetching it. */
export default async function measureConnectors(): Promise<Figure[]> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await page.route(LIST, (route) => route.fulfill({ json: answer }));
    await openBuiltView(page, "bench/connector-cards.tsx");
    await page.getByText("System 59").waitFor();
    // The wheel of the card that waits would turn meanwhile, and count as work.
    await page.addStyleTag({ content: "* { animation: none !important }" });
    const fetched: number[] = [];
    for (let round = 0; round < ROUNDS; round++) fetched.push(await workOf(page, () => fetchList(page)));

    await page.getByRole("button", { name: "Go off to connect one" }).click();
    await nextPoll(page);
    const polled: number[] = [];
    for (let round = 0; round < ROUNDS; round++) polled.push(await workOf(page, () => nextPoll(page)));
    const work = Math.max(0, median(polled) - median(fetched));
    return [{ what: "a poll without news below 60 cards", value: work, unit: "ms", limit: 5 }];
  } finally {
    await browser.close();
  }
}

async function nextPoll(page: Page): Promise<void> {
  const response = await page.waitForResponse(LIST);
  await response.finished();
  await nextFrame(page);
}

async function fetchList(page: Page): Promise<void> {
  await page.evaluate(async () => (await fetch("/api/connections?flow=web")).json());
  await nextFrame(page);
}

const answer = {
  data: Array.from({ length: CONNECTIONS }, (_, index) => ({
    id: null,
    name: `System ${index}`,
    slug: `system_${index}`,
    known_listing_id: `system_${index}`,
    description: "Search it, and write to it",
    enabled: true,
    connected: false,
    connected_user_ids: ["user_ana", "user_ben"],
    data: { type: "native", user: null, workspace: null },
  })),
  page_info: { has_next_page: false, end_cursor: null },
};
