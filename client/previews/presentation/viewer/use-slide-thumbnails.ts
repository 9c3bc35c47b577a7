import { useEffect, useRef, useState } from "react";
import type { PresentationDeck } from "@/client/previews/presentation/package/slide-model";
import { drawSlidePicture } from "./draw-slide-picture";

const WIDTH_PX = 220;
const PIXEL_RATIO = 2;

/** A picture's address by the slide's index. */
export type SlideThumbnails = ReadonlyMap<number, string>;

/** Small pictures of the slides that somebody asked for. They belong to this deck: another one gets a view of its own. */
export function useSlideThumbnails(deck: PresentationDeck) {
  const [thumbnails, setThumbnails] = useState<SlideThumbnails>(new Map());
  const requestRef = useRef<(index: number) => void>(undefined);

  useEffect(() => {
    const asked = new Set<number>();
    let isCancelled = false;
    let queue = Promise.resolve();
    const size = { width: WIDTH_PX, height: (deck.height / deck.width) * WIDTH_PX };
    const draw = async (index: number) => {
      // Between two of them the page answers the hand.
      await new Promise((resolve) => setTimeout(resolve));
      const slide = deck.slides[index];
      if (isCancelled || !slide) return;
      try {
        const canvas = await drawSlidePicture(deck, slide, size, PIXEL_RATIO, () => isCancelled);
        if (isCancelled) return;
        const picture = canvas.toDataURL("image/png");
        setThumbnails((current) => new Map(current).set(index, picture));
      } catch (error) {
        if (isCancelled) return;
        asked.delete(index);
        console.error("Failed to render presentation preview", { error });
      }
    };
    requestRef.current = (index) => {
      if (!deck.slides[index] || asked.has(index)) return;
      asked.add(index);
      queue = queue.then(() => draw(index));
    };
    return () => {
      isCancelled = true;
    };
  }, [deck]);

  return { thumbnails, requestThumbnail: (index: number) => requestRef.current?.(index) };
}
