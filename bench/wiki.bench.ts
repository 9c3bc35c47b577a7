/*
 * Compares a key pressed in a page with 200 claims to one in a page with the same text and no
 * claims. Both pages are sown in one store and opened in one browser, with the caret in their last
 * line. Each round divides the one time by the other, and the median of these ratios is the
 * figure, so the speed of the machine largely drops out.
 */
import { type Browser, chromium, type Page } from "@playwright/test";
import { stringify } from "yaml";
import { openAs, type World } from "@/e2e/world";
import { findChromium } from "@/tools/find-chromium.mjs";
import { type CanvasSeed, canvasId, EVERYONE, sowCanvas } from "../service/seeds/canvas-seed";
import type { Store } from "../service/store/store";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";
import { millisecondsOfKey, placeCaret } from "./page-work";

const ROUNDS = 7;
const CLAIMS = 200;
const FULL = canvasId("wikifull");
const PLAIN = canvasId("wikiplain");

/** What a wiki page's claims cost whoever writes in its text, with their list open above it. */
export default async function measureWiki(): Promise<Figure[]> {
  const { world } = await openOffice(({ store }) => sowPages(store));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const full = await openPage(browser, world, FULL);
    await full.getByText(`${CLAIMS} claims`).click();
    // Rows count from zero, so this waits for row 199, the last one. Until then the list would
    // still be growing under the measured keys.
    await full
      .locator("[data-wiki-claim-row]")
      .nth(CLAIMS - 1)
      .waitFor();
    // openPage has put the caret here before, but the click on the claims came after that.
    await placeCaret(full, "The last word");
    const plain = await openPage(browser, world, PLAIN);
    const ratios: number[] = [];
    // Runs from 0 to 7, which makes eight rounds, of which seven count.
    for (let round = 0; round <= ROUNDS; round++) {
      // The second key waits for the first to end, so the two pages aren't measured at the same
      // time.
      const [fullKey, plainKey] = [await millisecondsOfKey(full), await millisecondsOfKey(plain)];
      // The first round warms up.
      if (round > 0) ratios.push(fullKey / plainKey);
    }
    return [
      {
        what: "a key in a page with 200 claims, over one without",
        value: median(ratios),
        unit: "×",
        limit: 1.2,
      },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

async function openPage(browser: Browser, world: World, id: string): Promise<Page> {
  const page = await openAs(browser, world, "Ana Ruiz", `/m/${id}`);
  await placeCaret(page, "The last word");
  return page;
}

function sowPages(store: Store): void {
  // The slug ties a claim to its link in the text, so both are made from this one list.
  const slugs = Array.from({ length: CLAIMS }, (_, index) => `claim-${index}`);
  const claims = slugs.map((slug) => ({
    slug,
    text: `What everybody should know about ${slug}`,
    status: "supported",
    updated_at: "2026-12-01T10:00:00.000Z",
    evidence: [{ kind: "reported", label: "Somebody who was there" }],
  }));
  // Both pages get this text, links included, so that they differ in content only by the claims at
  // the top.
  const text = [
    ...slugs.map((slug) => `They agreed on [what is known of it](#wiki-claim:${slug}), and wrote it down.`),
    "The last word",
  ].join("\n\n");
  const page = {
    type: "wiki",
    creator_id: "user_ana",
    grants: [EVERYONE],
    updated_at: "2026-12-01T10:00:00.000Z",
  } satisfies Partial<CanvasSeed>;
  // The claims go into a YAML block before the text. What stringify gives ends with a line break,
  // which puts the closing dashes on a line of their own.
  sowCanvas(store, {
    ...page,
    id: FULL,
    title: "Many claims",
    content: `---\n${stringify({ claims })}---\n\n${text}\n`,
  });
  sowCanvas(store, { ...page, id: PLAIN, title: "No claims", content: `${text}\n` });
}
