import { oncePerFrame } from "@/client/core/ui/once-per-frame";

/** Where the pointer is, within what the element lies in. */
export type ZoomOrigin = [left: number, top: number];

/** Zooms so much faster the more the wheel turns: a notch of 100 makes pages 2.7 times as large. */
const ZOOM_OF_PIXEL = 0.01;
/** A free wheel mustn't lead from one end to the other at once. */
const MAX_STEP = 3;

export function followSize(element: Element, signal: AbortSignal, onResize: () => void): void {
  const resizeSoon = oncePerFrame(onResize);
  const observer = new ResizeObserver(resizeSoon);
  observer.observe(element);
  signal.addEventListener("abort", () => {
    observer.disconnect();
    resizeSoon.cancel();
  });
}

/** Calls `zoom` when the wheel turns with Ctrl held, as it does when two fingers part on a touchpad. */
export function followZoomWheel(
  container: HTMLElement,
  signal: AbortSignal,
  zoom: (factor: number, origin: ZoomOrigin) => void,
): void {
  let turned = 0;
  let origin: ZoomOrigin = [0, 0];
  const zoomSoon = oncePerFrame(() => {
    const factor = Math.exp(-turned * ZOOM_OF_PIXEL);
    turned = 0;
    zoom(Math.min(Math.max(factor, 1 / MAX_STEP), MAX_STEP), origin);
  });
  const handleWheel = (event: WheelEvent) => {
    if (!event.ctrlKey) return;
    event.preventDefault();
    turned += event.deltaY;
    const { left, top } = container.getBoundingClientRect();
    origin = [event.clientX - left + container.offsetLeft, event.clientY - top + container.offsetTop];
    zoomSoon();
  };
  container.addEventListener("wheel", handleWheel, { passive: false, signal });
  signal.addEventListener("abort", zoomSoon.cancel);
}
