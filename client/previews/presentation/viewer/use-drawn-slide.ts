/*
 * Draws one slide for a given size and copies the finished picture to a canvas, again whenever the
 * deck, the slide or the size changes. Each run of the effect waits on a timer first; its cleanup
 * stops the timer and marks a drawing under way as cancelled, so that an outdated picture never
 * reaches the canvas.
 */
import { type RefObject, useEffect, useRef } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { ElementSize } from "@/client/previews/header/use-element-size";
import type { PresentationDeck, SlideRecord } from "@/client/previews/presentation/package/slide-model";
import { drawSlidePicture } from "./draw-slide-picture";

/** While a window is resized its slide is only stretched. */
const RESIZE_DELAY_MS = 120;

/** Keeps a canvas drawn: a whole picture takes the place of the last one, once it is done. */
export function useDrawnSlide(
  canvasRef: RefObject<HTMLCanvasElement | null>,
  deck: PresentationDeck,
  slideIndex: number,
  size: ElementSize | undefined,
): void {
  // Set only after a picture was copied, so a slide whose drawing failed or was cancelled isn't
  // taken for a resized one.
  const lastDrawn = useRef<SlideRecord>(undefined);
  const slide = deck.slides[slideIndex];
  const { width, height } = size ?? {};
  useEffect(() => {
    if (!slide || !width || !height) return undefined;
    let isCancelled = false;
    const draw = async () => {
      const ratio = window.devicePixelRatio || 1;
      try {
        const picture = await drawSlidePicture(deck, slide, { width, height }, ratio, () => isCancelled);
        const canvas = canvasRef.current;
        if (isCancelled || !canvas) return;
        // Setting a canvas's size clears it, so this waits until the new picture can be copied in
        // the same go.
        canvas.width = picture.width;
        canvas.height = picture.height;
        canvas.getContext("2d")?.drawImage(picture, 0, 0);
        lastDrawn.current = slide;
      } catch (error) {
        if (!isCancelled) appBridge.logger.error("Failed to render presentation preview", { error });
      }
    };
    // Widths of 800, 810 and 820 in quick succession restart the 120 ms each time, and only 820 is
    // drawn. Another slide gets 0 and doesn't wait.
    const timer = setTimeout(draw, slide === lastDrawn.current ? RESIZE_DELAY_MS : 0);
    return () => {
      isCancelled = true;
      clearTimeout(timer);
    };
  }, [canvasRef, deck, slide, width, height]);
}
