/*
 * Measures the wait between the end of a dictation and the first words in the input. A sound file
 * takes the place of the microphone, so it has to be written before Chromium starts with its path.
 * One signed-in page is used for all the rounds: the first dictation after the service's start is
 * reported by itself, the later ones as a median.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { chromium, type Page } from "@playwright/test";
import { writeWavFile } from "@/e2e/wav-file";
import { signIn, World } from "@/e2e/world";
import { YEAR_CHAT, YEAR_OF_QUESTIONS } from "@/service/seeds/conversations";
import { SPOKEN_WORDS, WORD_SECONDS } from "@/service/speech/spoken-words";
import { findChromium } from "@/tools/find-chromium.mjs";
import { type Figure, median } from "./figure";

const SPOKEN_SECONDS = 10;
const ROUNDS = 5;
const LIMIT_MS = 1000;

/** How long people wait for what they said, also when nobody has spoken since the service started. */
export default async function measureDictation(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), "korvel-bench-"));
  const microphone = join(folder, "speech.wav");
  // As many words as fill ten seconds: at half a second a word, this would be the first 20.
  writeWavFile(microphone, SPOKEN_WORDS.slice(0, SPOKEN_SECONDS / WORD_SECONDS));
  const world = await World.create();
  // The first switch grants the microphone without a prompt; the other two replace the device with
  // the file.
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: [
      "--use-fake-ui-for-media-stream",
      "--use-fake-device-for-media-stream",
      `--use-file-for-fake-audio-capture=${microphone}`,
    ],
  });
  try {
    const page = await browser.newPage();
    await signIn(page, world, "Ben Okafor");
    await page.goto(`${world.address}/m/${YEAR_OF_QUESTIONS}?chatId=${YEAR_CHAT}`);
    // Has to come before the loop, as only the first dictation meets a service that nobody has
    // spoken to.
    const first = await millisecondsToWords(page);
    const later: number[] = [];
    for (let round = 0; round < ROUNDS; round++) later.push(await millisecondsToWords(page));
    return [
      { what: "ten seconds of speech, written down", value: median(later), unit: "ms", limit: LIMIT_MS },
      { what: "the first ones after a start", value: first, unit: "ms", limit: LIMIT_MS },
    ];
  } finally {
    await browser.close();
    await world.remove();
    rmSync(folder, { recursive: true, force: true });
  }
}

async function millisecondsToWords(page: Page): Promise<number> {
  const input = page.getByRole("textbox", { name: "Ask Korvel" });
  // Words left from the round before would end the wait below at once, with a time near zero.
  await input.fill("");
  await page.getByRole("button", { name: "Dictate" }).click();
  const stop = page.getByRole("button", { name: "Stop dictation" });
  // The recording runs in real time, so each round takes at least ten seconds. None of that is
  // measured.
  await page.getByRole("timer", { name: `Dictating, ${SPOKEN_SECONDS} seconds` }).waitFor();
  // Measured in the page, without the way to it.
  return stop.evaluate(async (button: HTMLElement) => {
    // The clock starts just before the click. The text is looked for once a frame, so the result
    // can be late by about one frame, some 16 ms at 60 Hz.
    const start = performance.now();
    const composer = document.querySelector('[role="textbox"][aria-label="Ask Korvel"]');
    button.click();
    while (!composer?.textContent) await new Promise((resolve) => requestAnimationFrame(resolve));
    return performance.now() - start;
  });
}
