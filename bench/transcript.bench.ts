import { setTimeout as wait } from "node:timers/promises";
import { chromium, type Page } from "@playwright/test";
import type { LiveTranscriptItem } from "@/api/types";
import { writeInterimBroadcast } from "@/client/meetings/transcript/live/shared-transcript";
import { signIn } from "@/e2e/world";
import { BROADCAST_PREFIX } from "@/shared/collaboration/broadcasts";
import { findChromium } from "@/tools/find-chromium.mjs";
import { PLANNING_DAY } from "../service/seeds/recordings";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";
import { workOf } from "./page-work";
import { joinDocument } from "./typists";

const ROUNDS = 7;
const MESSAGES_A_ROUND = 20;
/** As often as the recogniser of speech has something new. */
const MESSAGE_GAP_MS = 200;
/** So often a line changes before the next one begins. */
const CHANGES_OF_LINE = 5;

/** What a page works on the words that a colleague's machine records, at the end of 5,000 other lines. */
export default async function measureTranscript(): Promise<Figure[]> {
  const { world, read } = await openOffice(() => undefined);
  const { token } = await read<{ token: string }>("/websockets/auth/create", "POST");
  const machine = await joinDocument(world.address, PLANNING_DAY, token);
  const browser = await chromium.launch({ executablePath: findChromium() });
  let said = 0;
  const speak = () => machine.provider.sendStateless(BROADCAST_PREFIX + spoken(++said));
  try {
    const page = await (await browser.newContext()).newPage();
    await signIn(page, world, "Ben Okafor");
    await openTranscript(page);
    await speakUntilHeard(page, speak);
    const rounds: number[] = [];
    for (let round = 0; round <= ROUNDS; round++) {
      const work = await workOf(page, async () => {
        for (let message = 0; message < MESSAGES_A_ROUND; message++) {
          speak();
          await wait(MESSAGE_GAP_MS);
        }
      });
      // The first round warms up.
      if (round > 0) rounds.push(work / MESSAGES_A_ROUND);
    }
    await page.getByText(textOf(said), { exact: true }).waitFor();
    return [{ what: "work of a live line under 5,000 others", value: median(rounds), unit: "ms", limit: 16 }];
  } finally {
    machine.leave();
    await browser.close();
    await world.remove();
  }
}

/** The page remembers its tab, so that the second visit points nothing out. */
async function openTranscript(page: Page): Promise<void> {
  const time = "2026-10-06T08:00:00Z";
  const address = new URL(`/m/${PLANNING_DAY}`, page.url()).href;
  for (const search of [`?focusTranscriptsFrom=${time}&focusTranscriptsTo=${time}`, ""]) {
    await page.goto(address + search);
    await page.getByRole("listitem").nth(4999).waitFor({ state: "attached" });
  }
}

/** Others hear of a page's document once its connection stands. */
async function speakUntilHeard(page: Page, speak: () => void): Promise<void> {
  const line = page.getByText(/^Word 1\b/).last();
  while ((await line.count()) === 0) {
    speak();
    await wait(1000);
  }
  await line.scrollIntoViewIfNeeded();
  // Whoever reads the end of a transcript follows it.
  await page.getByRole("region", { name: "Transcript" }).press("End");
}

function spoken(count: number): string {
  const line = Math.ceil(count / CHANGES_OF_LINE);
  const item = (number: number, text: string, prefix: string): LiveTranscriptItem => ({
    id: `${prefix}-transcript-${number}`,
    recording_id: "recording_live",
    channel: 0,
    source: "microphone",
    speaker: 0,
    text,
    start_time: timeOf(number),
    end_time: timeOf(number + 0.9),
  });
  return writeInterimBroadcast({
    recordingSessionKey: "recording_live:now:1",
    transcriptsBySourceChannel: new Map([["microphone:0", [item(line, textOf(count), "interim")]]]),
    pendingFinalTranscripts: line > 1 ? [item(line - 1, `Line ${line - 1}`, "flushed")] : [],
  });
}

const timeOf = (line: number) => new Date(Date.UTC(2027, 0, 1) + line * 3000).toISOString();

/** A line that becomes longer with each word. */
function textOf(count: number): string {
  const words = ((count - 1) % CHANGES_OF_LINE) + 1;
  return Array.from({ length: words }, (_, index) => `Word ${index + 1}`).join(" ");
}
