/*
 * Measures the scroll position and inner size of an element, and keeps them current through scroll
 * and resize events while they are needed. Otherwise the result is undefined.
 */
import { useLayoutEffect, useState } from "react";
import { oncePerFrame } from "@/client/core/ui/once-per-frame";
import type { ScrollArea } from "./place-spreadsheet-composer";

/** What of a scrolling element is in sight, followed once a frame for as long as somebody needs to know. */
export function useScrollArea(element: HTMLElement | null, isNeeded: boolean): ScrollArea | undefined {
  const [area, setArea] = useState<ScrollArea>();
  // A layout effect measures before the browser paints, so what depends on the area needn't appear
  // in a wrong place first.
  useLayoutEffect(() => {
    if (!element || !isNeeded) return undefined;
    const measure = () => {
      const { scrollLeft, scrollTop, clientWidth, clientHeight } = element;
      setArea({ scrollLeft, scrollTop, clientWidth, clientHeight });
    };
    const measureSoon = oncePerFrame(measure);
    measure();
    const observer = new ResizeObserver(measureSoon);
    observer.observe(element);
    element.addEventListener("scroll", measureSoon, { passive: true });
    return () => {
      // A measurement still due for the next frame would otherwise set the area again after it was
      // cleared below.
      measureSoon.cancel();
      observer.disconnect();
      element.removeEventListener("scroll", measureSoon);
      setArea(undefined);
    };
  }, [element, isNeeded]);
  return area;
}
