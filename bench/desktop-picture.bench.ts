/*
 * Measures how long fitting a screen-sized picture takes and how long it blocks the event loop
 * meanwhile. The picture is random noise, turned into a PNG once and used again in each round.
 * Before the rounds, a check makes sure that the noise is still too large as a JPEG of quality 60.
 */
import { randomFillSync } from "node:crypto";
import { monitorEventLoopDelay, performance } from "node:perf_hooks";
import sharp from "sharp";
import { fitImage, IMAGE_LIMIT } from "@/host/computer-use/execution/results/fit-image";
import { type Figure, median } from "./figure";

const ROUNDS = 7;
const SCREEN = { width: 2560, height: 1600, channels: 3 } as const;

/** A picture of a fine screen that gets small enough for the service only at the last quality. */
export default async function measureDesktopPicture(): Promise<Figure[]> {
  // 2560 × 1600 × 3 makes 12,288,000 random bytes. Noise hardly compresses, which keeps the
  // picture large at a given quality.
  const dots = randomFillSync(Buffer.alloc(SCREEN.width * SCREEN.height * SCREEN.channels));
  const png = await sharp(dots, { raw: SCREEN }).png({ compressionLevel: 1 }).toBuffer();
  const image = { mimeType: "image/png", dataBase64: png.toString("base64") };
  await checkNeedsLastQuality(dots);

  const times: number[] = [];
  const delays: number[] = [];
  // The first round loads the library.
  for (let round = 0; round <= ROUNDS; round++) {
    // A new histogram for each round, so that its maximum belongs to that round alone.
    const delay = monitorEventLoopDelay({ resolution: 1 });
    delay.enable();
    const startedAt = performance.now();
    if (!(await fitImage(image))) throw new Error("The picture didn't fit");
    const ms = performance.now() - startedAt;
    delay.disable();
    if (round === 0) continue;
    times.push(ms);
    // The histogram counts in nanoseconds: 25,000,000 become 25 ms.
    delays.push(delay.max / 1e6);
  }
  return [
    {
      what: "a picture of 2560 × 1600 at all three qualities",
      value: median(times),
      unit: "ms",
      limit: 1000,
    },
    { what: "the longest that it holds the host up", value: median(delays), unit: "ms", limit: 100 },
  ];
}

async function checkNeedsLastQuality(dots: Buffer): Promise<void> {
  const jpeg = await sharp(dots, { raw: SCREEN }).jpeg({ quality: 60 }).toBuffer();
  // The limit is compared with the length of the base64 text, which has four characters for every
  // three bytes: 300,000 bytes count as 400,000.
  if (jpeg.toString("base64").length <= IMAGE_LIMIT) throw new Error("The picture fits too early");
}
