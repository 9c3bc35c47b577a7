import type { ElementSize } from "@/client/previews/header/use-element-size";
import type { PresentationDeck, SlideRecord } from "@/client/previews/presentation/package/slide-model";
import { renderSlideToCanvas } from "@/client/previews/presentation/slide/render-slide";

/**
 * Lines and the text of tables don't get thinner or smaller than can be seen. A slide narrower than this is therefore
 * drawn as one of this width is, only with fewer pixels: else they would grow over each other.
 */
const LEAST_WIDTH_PX = 880;

/** A slide on a canvas that nobody sees yet. */
export async function drawSlidePicture(
  deck: PresentationDeck,
  slide: SlideRecord,
  { width, height }: ElementSize,
  pixelRatio: number,
  isCancelled: () => boolean,
): Promise<HTMLCanvasElement> {
  const canvas = document.createElement("canvas");
  const growth = Math.max(LEAST_WIDTH_PX / width, 1);
  await renderSlideToCanvas(
    canvas,
    deck,
    slide,
    width * growth,
    height * growth,
    pixelRatio / growth,
    isCancelled,
  );
  return canvas;
}
