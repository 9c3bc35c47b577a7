/*
 * Compares typing in an automation's instructions with typing in an ordinary canvas. It sows an
 * agent canvas with the interview notes and an automation that points to it, then opens that and
 * the seeded notes, each in a page of its own. Keys are timed in both by turns, and the median of
 * the rounds' ratios is the one figure returned.
 */
import { type Browser, chromium, type Page } from "@playwright/test";
import { openAs, type World } from "@/e2e/world";
import { automations } from "@/service/records/automations";
import { canvasId, EVERYONE, sowCanvas } from "@/service/seeds/canvas-seed";
import { INTERVIEW_NOTES } from "@/service/seeds/documents";
import { interviewNotes } from "@/service/seeds/interview-notes";
import { findChromium } from "@/tools/find-chromium.mjs";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";
import { millisecondsOfKey, placeCaret } from "./page-work";

const AUTOMATION = canvasId("longinstructions");
const ROUNDS = 7;

/** What a key costs in the instructions of an automation, over one in a canvas with the same 2,000 blocks. */
export default async function measureAutomation(): Promise<Figure[]> {
  const { world } = await openOffice(({ store }) => {
    sowCanvas(store, {
      id: AUTOMATION,
      title: "Two hundred conversations",
      creator_id: "user_ana",
      type: "agent",
      grants: [EVERYONE],
      updated_at: "2026-11-27T15:40:00.000Z",
      content: interviewNotes(),
    });
    // Linked to its text by `canvas_id`. The address opened below also takes the canvas's id, not
    // the id of this record.
    automations(store).put({ id: "blueprint_longinstructions", canvas_id: AUTOMATION, enabled: false });
  });
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const instructions = await openText(browser, world, `/a/${AUTOMATION}`);
    const canvas = await openText(browser, world, `/m/${INTERVIEW_NOTES}`);
    const ratios: number[] = [];
    // Eight rounds, of which seven count. Each ratio comes from two keys pressed right after each
    // other, so a slow spell touches both: 11 ms over 10 ms gives 1.1, within the limit of 1.2.
    for (let round = 0; round <= ROUNDS; round++) {
      const [inInstructions, inCanvas] = [
        await millisecondsOfKey(instructions),
        await millisecondsOfKey(canvas),
      ];
      // The first round warms up.
      if (round > 0) ratios.push(inInstructions / inCanvas);
    }
    return [
      {
        what: "a key in an automation's instructions, over one in a canvas",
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

async function openText(browser: Browser, world: World, path: string): Promise<Page> {
  const page = await openAs(browser, world, "Ana Ruiz", path);
  // Chats come after the text, and are part of both pages.
  await page.getByRole("textbox", { name: "Ask Korvel" }).waitFor();
  // Both texts have to contain this sentence, so that the keys fall at the same place in each.
  await placeCaret(page, "They write everything down twice");
  return page;
}
