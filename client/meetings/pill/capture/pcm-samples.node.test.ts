/*
 * Feeds toPcmSamples small channels and compares the exact integers.
 */
import { expect, test } from "vitest";
import { toPcmSamples } from "./pcm-samples";

// In the second case, 1 and 0 average 0.5, and 0.5 * 32,767 = 16,383.5 rounds to 16,384.
test.each([
  ["the whole range, and what lies beyond it", [[-1, 1, -2, 2, 0]], [-32_768, 32_767, -32_768, 32_767, 0]],
  [
    "the mean of two channels, as long as the shorter",
    [
      [1, -1, 0.5],
      [0, 0],
    ],
    [16_384, -16_384],
  ],
  ["no sound", [[]], []],
])("samples hold %s", (_, channels, samples) => {
  expect([...toPcmSamples(channels.map((channel) => Float32Array.from(channel)))]).toEqual(samples);
});
