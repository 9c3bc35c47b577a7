/*
 * Blocks the thread inside one named work while another merely waits, and expects a single report
 * that names the blocking one first.
 */
import { setImmediate as turn } from "node:timers/promises";
import { expect, test, vi } from "vitest";
import { during, watchStalls } from "./watch-stalls";

function holdUp(ms: number): void {
  const end = performance.now() + ms;
  while (performance.now() < end);
}

test("what stands in everybody's way is named, also when it began with a wait", async () => {
  const told: string[] = [];
  const endWatching = watchStalls((stall) => told.push(stall));
  try {
    await Promise.all([
      during("createCanvas", async () => {
        await turn();
        // The watch subtracts its own interval of 50 ms, so roughly 350 to 400 remain, above the
        // limit of 200.
        holdUp(400);
      }),
      during("getCanvas", async () => turn()),
    ]);
    await vi.waitFor(() =>
      expect(told).toEqual([expect.stringMatching(/stood still for \d{3} ms: createCanvas/)]),
    );
  } finally {
    endWatching();
  }
});
