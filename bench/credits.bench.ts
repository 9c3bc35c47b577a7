/*
 * Measures the page's work for each frame while the credits run over a drawn picture. It opens the
 * view, waits for its dialog, lets ten frames pass uncounted and then takes ten rounds of ten
 * frames each; the median and the largest round are returned, both with the same limit.
 */
import { chromium } from "@playwright/test";
import { findChromium } from "@/tools/find-chromium.mjs";
import { openBuiltView } from "./built-view";
import { type Figure, median } from "./figure";
import { workOf } from "./page-work";

const FRAME_MS = 16;
const FRAMES_A_ROUND = 10;
/** While the picture melts: nearly all of its 384 × 216 squares are drawn, and many of them move. */
const ROUNDS = 10;

/** The credits over a window of 1920 × 1080. */
export default async function measureCredits(): Promise<Figure[]> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
    await openBuiltView(page, "bench/credits-view.tsx");
    const nextFrames = (count: number) =>
      page.evaluate(async (frames) => {
        for (let frame = 0; frame < frames; frame++) await new Promise(requestAnimationFrame);
      }, count);
    await page.getByRole("dialog").waitFor();
    await nextFrames(FRAMES_A_ROUND);

    const frames: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      // Work of 80 ms over ten frames counts as 8 ms; a single slow frame is thus spread over its
      // round.
      frames.push((await workOf(page, () => nextFrames(FRAMES_A_ROUND))) / FRAMES_A_ROUND);
    }
    return [
      {
        what: "a frame of the credits while the picture melts",
        value: median(frames),
        unit: "ms",
        limit: FRAME_MS,
      },
      { what: "its slowest ten frames, each", value: Math.max(...frames), unit: "ms", limit: FRAME_MS },
    ];
  } finally {
    await browser.close();
  }
}
