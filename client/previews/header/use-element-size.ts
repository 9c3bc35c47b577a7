import { type RefCallback, useState } from "react";
import { oncePerFrame } from "@/client/core/ui/once-per-frame";

export interface ElementSize {
  readonly width: number;
  readonly height: number;
}

interface MeasuredElement<Measured extends Element> {
  readonly ref: RefCallback<Measured>;
  /** Of its content box. Unknown until it was first measured. */
  readonly size: ElementSize | undefined;
}

/** The size of the element that gets the ref. Its owner hears of it once a frame, and only when it is another one. */
export function useElementSize<Measured extends Element = HTMLDivElement>(): MeasuredElement<Measured> {
  const [size, setSize] = useState<ElementSize>();
  const [ref] = useState(() => (element: Measured | null) => {
    if (!element) return undefined;
    return watchSize(element, (next) =>
      setSize((current) =>
        current?.width === next.width && current.height === next.height ? current : next,
      ),
    );
  });
  return { ref, size };
}

function watchSize(element: Element, report: (size: ElementSize) => void): () => void {
  const reportSoon = oncePerFrame(report);
  const observer = new ResizeObserver((entries) => {
    const box = entries.at(-1)?.contentRect;
    if (box) reportSoon({ width: box.width, height: box.height });
  });
  observer.observe(element);
  return () => {
    observer.disconnect();
    reportSoon.cancel();
  };
}
