import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "@playwright/test";
import { writeWavFile } from "@/e2e/wav-file";
import { signInDesktop } from "@/service/sessions/sessions";
import type { AppBridge } from "@/shared/bridge/bridge";
import { addCanvas } from "./added-canvases";
import { nextWindow, startDesktopClient } from "./desktop-client";
import { type Figure, median } from "./figure";
import { openOffice } from "./office";

const TEXT = "What we talk about";
const WORDS = 9;
const LIMIT_MS = 500;

/** How far the text in a canvas is behind what is said in its meeting. */
export default async function measureRecording(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), "korvel-bench-"));
  const microphone = join(folder, "speech.wav");
  // One word, then a pause in which its text arrives.
  writeWavFile(microphone, ["monday", "", "", ""]);
  const { world, work } = await openOffice((service) => ({
    token: signInDesktop(service, "user_ana"),
    path: `/m/${addCanvas(service, TEXT).id}`,
  }));
  const client = await startDesktopClient(world.address, work.token, {
    KORVEL_MICROPHONE: microphone,
    KORVEL_SYSTEM: "windows",
  });
  try {
    const page = await nextWindow(client.browser, []);
    await page.evaluate((hash) => {
      location.hash = hash;
    }, work.path);
    // The page before has such a button too.
    await page.getByRole("textbox", { name: "Document" }).getByText(TEXT).waitFor();
    await page.getByRole("button", { name: "Take notes" }).first().click();
    // A pointer that rests there would open the transcript a second time.
    await page.getByRole("button", { name: "Open transcript" }).press("Enter");
    await page.getByRole("region", { name: "Transcript" }).getByText("Monday").first().waitFor();
    const delays = await delaysOfWords(page, WORDS);
    return [
      {
        what: "from the end of a word to its text in the canvas",
        value: median(delays),
        unit: "ms",
        limit: LIMIT_MS,
      },
      { what: "the slowest of nine", value: Math.max(...delays), unit: "ms" },
    ];
  } finally {
    await client.stop();
    await world.remove();
    rmSync(folder, { recursive: true, force: true });
  }
}

/**
 * The page hears how loud it is as soon as the host does, for each piece of sound. A word ends in the last loud one;
 * the beginning of that one counts, so that no delay is taken for shorter than it is.
 */
function delaysOfWords(page: Page, count: number): Promise<number[]> {
  return page.evaluate(
    (count) =>
      new Promise<number[]>((resolve) => {
        const { appBridge } = globalThis as unknown as { appBridge: AppBridge };
        const delays: number[] = [];
        let shown = Number.POSITIVE_INFINITY;
        let wordEnd = 0;
        let soundBegin = 0;
        appBridge.on("audio-levels", ({ microphone, timestamp }) => {
          if (microphone === undefined) return;
          if (microphone > 0.05) wordEnd = soundBegin;
          soundBegin = timestamp;
        });
        const timer = setInterval(() => {
          const panel = [...document.querySelectorAll('section[aria-label="Transcript"]')].at(-1);
          const now = panel?.textContent.match(/monday/gi)?.length ?? 0;
          if (now > shown && wordEnd > 0) delays.push(Date.now() - wordEnd);
          shown = now;
          if (delays.length < count) return;
          clearInterval(timer);
          resolve(delays);
        }, 4);
      }),
    count,
  );
}
