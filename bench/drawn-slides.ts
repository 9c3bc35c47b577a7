import { readPresentation } from "@/client/previews/presentation/package/read-presentation";
import { renderSlideToCanvas } from "@/client/previews/presentation/slide/render-slide";

declare global {
  interface Window {
    /** Reads the deck and draws each of its slides; answers how long each took in milliseconds. */
    measureSlides: (address: string) => Promise<{ read: number; drawn: number[] }>;
  }
}

/** A large window's slide. */
const [WIDTH_PX, HEIGHT_PX] = [1280, 720];

window.measureSlides = async (address) => {
  const bytes = new Uint8Array(await (await fetch(address)).arrayBuffer());
  const start = performance.now();
  const deck = await readPresentation(bytes);
  const read = performance.now() - start;
  const drawn: number[] = [];
  for (const slide of deck.slides) {
    const canvas = document.createElement("canvas");
    const from = performance.now();
    await renderSlideToCanvas(canvas, deck, slide, WIDTH_PX, HEIGHT_PX, 1);
    // Only who asks for a pixel waits until all are drawn.
    canvas.getContext("2d")?.getImageData(0, 0, 1, 1);
    drawn.push(performance.now() - from);
  }
  return { read, drawn };
};
