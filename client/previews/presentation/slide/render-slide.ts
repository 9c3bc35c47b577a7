/*
 * Draws a slide in order: the canvas gets its size, then the background is painted, then the
 * elements one after another. Each is awaited before the next starts, because pictures decode
 * asynchronously and later elements must lie on top of earlier ones. One drawing object carries
 * the context, the scale and the cancel check to all of them.
 */
import type { PresentationDeck, SlideElement, SlideRecord } from "../package/slide-model";
import { shortTurns } from "../short-turns";
import { drawChart } from "./draw-chart";
import { drawConnector } from "./draw-connector";
import { drawShape } from "./draw-shape";
import { drawTable } from "./draw-table";
import type { Drawing } from "./drawing";
import { paintFill } from "./fills";
import { drawPicture } from "./pictures";

/** Draws a slide over the whole canvas, which takes the given size. Once cancelled it leaves the rest out. */
export async function renderSlideToCanvas(
  canvas: HTMLCanvasElement,
  deck: PresentationDeck,
  slide: SlideRecord,
  cssWidth: number,
  cssHeight: number,
  devicePixelRatio: number,
  isCancelled: () => boolean = () => false,
): Promise<void> {
  // Checked before the size is set, since that alone clears what the canvas shows.
  if (isCancelled()) return;
  canvas.width = Math.max(Math.round(cssWidth * devicePixelRatio), 1);
  canvas.height = Math.max(Math.round(cssHeight * devicePixelRatio), 1);
  canvas.style.width = `${cssWidth}px`;
  canvas.style.height = `${cssHeight}px`;
  const context = canvas.getContext("2d");
  if (!context) return;
  // Comes after the sizing, which resets the context. From here on one unit is a CSS pixel.
  context.setTransform(devicePixelRatio, 0, 0, devicePixelRatio, 0, 0);
  context.imageSmoothingQuality = "high";

  const drawing = {
    context,
    scale: cssWidth / deck.width,
    ratio: devicePixelRatio,
    isCancelled,
    pause: shortTurns(),
  };
  const page = { x: 0, y: 0, width: cssWidth, height: cssHeight };
  const outline = new Path2D();
  outline.rect(0, 0, cssWidth, cssHeight);
  // An image background leaves its clip on the context, and a pattern its alpha and shadow colour.
  // The elements must not inherit them.
  context.save();
  await paintFill(drawing, slide.background, page, outline);
  context.restore();
  for (const element of slide.elements) {
    await drawing.pause();
    // Asked after the pause, since the slide may be given up during it.
    if (isCancelled()) return;
    await drawElement(drawing, element);
  }
}

async function drawElement(drawing: Drawing, element: SlideElement): Promise<void> {
  switch (element.type) {
    case "shape":
      return drawShape(drawing, element);
    case "table":
      return drawTable(drawing, element);
    case "chart":
      return drawChart(drawing, element);
    case "connector":
      return drawConnector(drawing, element);
    case "picture":
      return drawPicture(drawing, element);
  }
}
