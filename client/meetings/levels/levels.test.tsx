/*
 * Runs the visualizer in a real canvas and reads its pixels back, with volumes sent through the
 * simulated host. Everything is polled, because measuring and drawing happen in later frames.
 */
import "@/client/testing/desktop-host";
import { expect, test } from "vitest";
import { desktopHost } from "@/client/testing/desktop-host";
import { openView } from "@/client/testing/open-view";
import { AudioLevelVisualizer } from "./audio-level-visualizer";

test("bars rise while somebody speaks, in the colours of the theme", async () => {
  const { container } = await openView(
    <div style={{ width: 60, height: 40 }}>
      <AudioLevelVisualizer barsCount={3} shape="bloom" />
    </div>,
  );
  const canvas = container.querySelector("canvas");
  if (!canvas) throw new Error("Nothing is drawn");
  // A bloom bar at level 0 is still 2 CSS pixels high.
  await expect.poll(() => drawnRows(canvas)).toBe(2 * devicePixelRatio);

  desktopHost.tell("audio-levels", { microphone: 0.5, timestamp: 0 });
  // A volume of 0.5 is beyond the cap, so the middle bar grows towards the full 40 pixels.
  await expect.poll(() => drawnRows(canvas)).toBeGreaterThan(30 * devicePixelRatio);
  // The other source is silent, which doesn't hide the first.
  desktopHost.tell("audio-levels", { system: 0, timestamp: 1 });
  desktopHost.tell("audio-levels", { microphone: 0, timestamp: 2 });
  await expect.poll(() => drawnRows(canvas)).toBeLessThan(6 * devicePixelRatio);
});

/** How many rows of pixels the red of the middle bar covers. */
function drawnRows(canvas: HTMLCanvasElement): number {
  // With an odd number of bars the middle column runs through the middle bar.
  const middle = Math.floor(canvas.width / 2);
  const column = canvas.getContext("2d")?.getImageData(middle, 0, 1, canvas.height).data ?? [];
  // Pixels come as four bytes each, red first, hence the step of 4.
  return Array.from({ length: canvas.height }, (_, row) => column[row * 4] ?? 0).filter((red) => red > 150)
    .length;
}
