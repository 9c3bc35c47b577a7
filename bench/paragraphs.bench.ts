/*
 * Times one long canvas against a bare editor in three pages of one browser: Ana's and Ben's on
 * the seeded canvas, and the bare one. Openings come first, because a navigation would lose the
 * carets that are placed after them; the typing rounds then run in the pages as the last opening
 * left them. The pages take turns, except where Ana and Ben type together. Both series drop their
 * first pass, and the figures are medians of the rest.
 */
import { chromium, type Page } from "@playwright/test";
import { openAs, type World } from "@/e2e/world";
import { canvasId, EVERYONE, sowCanvas } from "@/service/seeds/canvas-seed";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openBareEditor, openBareText } from "./bare-page";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";
import { millisecondsOfKey, millisecondsOfNewLine, placeCaret, workOf } from "./page-work";
import { plainParagraphs } from "./plain-paragraphs";

const OPENINGS = 7;
const ROUNDS = 5;
const CANVAS = canvasId("paragraphs");
/**
 * With its full stop the label fits one paragraph only: "Note 3." is not found in "Note 30." or
 * "Note 13.".
 */
const ANAS_LINE = "Note 3.";
const BENS_LINE = "Note 9.";

/**
 * Opening 2,000 paragraphs, and a letter and a new line in them, alone and while somebody else types. Here a bare editor has nearly
 * nothing to do, so that what the page adds shows.
 */
export default async function measureParagraphs(): Promise<Figure[]> {
  const { world } = await openOffice(({ store }) =>
    sowCanvas(store, {
      id: CANVAS,
      title: "Notes",
      creator_id: "user_ana",
      grants: [EVERYONE],
      updated_at: "2026-11-27T15:40:00.000Z",
      content: plainParagraphs(),
    }),
  );
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const ana = await openAs(browser, world, "Ana Ruiz", `/m/${CANVAS}`);
    const ben = await openAs(browser, world, "Ben Okafor", `/m/${CANVAS}`);
    const bare = await openBareEditor(browser, "paragraphs");
    const openings: Record<"canvas" | "bare", number>[] = [];
    for (let opening = 0; opening <= OPENINGS; opening++) {
      const canvas = await workOfOpening(ana, () => openCanvas(ana, world));
      const bareText = await workOfOpening(bare, () => openBareText(bare, "paragraphs"));
      // The first one fills the browser's cache.
      if (opening > 0) openings.push({ canvas, bare: bareText });
    }
    // Ana and Ben stand in different paragraphs. The bare editor gets Ana's line, so that both
    // editors work at the same place in the text.
    await placeCaret(ana, ANAS_LINE);
    await placeCaret(ben, BENS_LINE);
    await placeCaret(bare, ANAS_LINE);

    const rounds: Record<"key" | "shared" | "bareKey" | "line" | "bareLine", number>[] = [];
    for (let round = 0; round <= ROUNDS; round++) {
      const key = await millisecondsOfKey(ana);
      // Ben's own time is dropped, since his typing is only the load. Both are awaited, or his
      // keys could run on into the bare measurement.
      const [shared] = await Promise.all([millisecondsOfKey(ana), millisecondsOfKey(ben)]);
      const bareKey = await millisecondsOfKey(bare);
      const line = await millisecondsOfNewLine(ana);
      const bareLine = await millisecondsOfNewLine(bare);
      // The first round warms up.
      if (round > 0) rounds.push({ key, shared, bareKey, line, bareLine });
    }
    const middle = (what: keyof (typeof rounds)[number]) => median(rounds.map((round) => round[what]));
    return [
      {
        what: "opening a bare editor of 2,000 paragraphs",
        value: median(openings.map(({ bare }) => bare)),
        unit: "ms",
      },
      {
        what: "opening a canvas of them, until it is connected and typable",
        value: median(openings.map(({ canvas }) => canvas)),
        unit: "ms",
        limit: 600,
      },
      { what: "a key in a bare editor of 2,000 paragraphs", value: middle("bareKey"), unit: "ms" },
      { what: "a key in a canvas of them", value: middle("key"), unit: "ms", limit: 15 },
      { what: "the same while somebody else types", value: middle("shared"), unit: "ms", limit: 18 },
      { what: "a new line in a bare editor", value: middle("bareLine"), unit: "ms" },
      { what: "a new line in a canvas", value: middle("line"), unit: "ms", limit: 25 },
    ];
  } finally {
    await browser.close();
    await world.remove();
  }
}

/**
 * The canvas and the bare editor both go through here, so that their figures start from the same
 * empty page.
 */
async function workOfOpening(page: Page, open: () => Promise<unknown>): Promise<number> {
  // Nothing of the page before counts.
  await page.goto("about:blank");
  return workOf(page, open);
}

async function openCanvas(page: Page, { address }: World): Promise<void> {
  // The path is compared first, so other answers do not count; the second read of this canvas
  // makes it 2 and ends the wait. Listening has to begin before the navigation, or the first read
  // could be missed.
  let reads = 0;
  // With the connection the canvas is read once more.
  const isConnected = page.waitForResponse(
    (answer) => new URL(answer.url()).pathname.endsWith(`/canvas/${CANVAS}`) && ++reads > 1,
  );
  await page.goto(`${address}/m/${CANVAS}`, { waitUntil: "commit" });
  // An editor that is not there yet counts as 0 children and keeps the wait going.
  await page.waitForFunction(
    () => (document.querySelector("[contenteditable=true]")?.childElementCount ?? 0) > 1000,
  );
  await isConnected;
}
