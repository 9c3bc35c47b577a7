/*
 * Draws a picture as large as the window, encodes it and hands it to the credits as their
 * screenshot, so that they can run without a real page behind them.
 */
import { createRoot } from "react-dom/client";
import { CreditsEasterEgg } from "@/client/settings/usage/about/credits/credits-easter-egg";

const CELL_PX = 40;

/** A page of many colours, for the credits to melt. */
async function drawScreenshot(): Promise<Uint8Array<ArrayBuffer>> {
  const canvas = new OffscreenCanvas(window.innerWidth, window.innerHeight);
  const context = canvas.getContext("2d");
  for (let x = 0; context && x < canvas.width; x += CELL_PX) {
    for (let y = 0; y < canvas.height; y += CELL_PX) {
      // The hue is x + y in degrees: the square at 80, 40 gets 120.
      context.fillStyle = `hsl(${x + y} 60% 60%)`;
      context.fillRect(x, y, CELL_PX, CELL_PX);
    }
  }
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
}

const container = document.getElementById("root");
if (container) {
  const screenshot = await drawScreenshot();
  createRoot(container).render(<CreditsEasterEgg screenshot={screenshot} onClose={() => {}} />);
}
