import { useEffect, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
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
    const waiting = new Set<number>();
    let isCancelled = false;
    const size = { width: WIDTH_PX, height: (deck.height / deck.width) * WIDTH_PX };
    const draw = async (index: number) => {
      const slide = deck.slides[index];
      if (!slide) return;
      try {
        const canvas = await drawSlidePicture(deck, slide, size, PIXEL_RATIO, () => isCancelled);
        if (isCancelled) return;
        const picture = canvas.toDataURL("image/png");
        setThumbnails((current) => new Map(current).set(index, picture));
      } catch (error) {
        if (isCancelled) return;
        asked.delete(index);
        appBridge.logger.error("Failed to render presentation preview", { error });
      }
    };
    const drawWaiting = async () => {
      while (waiting.size > 0) {
        // Between two of them the page answers the hand.
        await new Promise((resolve) => setTimeout(resolve));
        if (isCancelled) return;
        // From the top down: they are asked for in any order.
        const next = Math.min(...waiting);
        await draw(next);
        waiting.delete(next);
      }
    };
    requestRef.current = (index) => {
      if (!deck.slides[index] || asked.has(index)) return;
      asked.add(index);
      waiting.add(index);
      if (waiting.size === 1) void drawWaiting();
    };
    return () => {
      isCancelled = true;
    };
  }, [deck]);

  return { thumbnails, requestThumbnail: (index: number) => requestRef.current?.(index) };
}
