import { type RefCallback, useState } from "react";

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
  let frame: number | undefined;
  let latest: ElementSize | undefined;
  const observer = new ResizeObserver((entries) => {
    const box = entries.at(-1)?.contentRect;
    if (!box) return;
    latest = { width: box.width, height: box.height };
    frame ??= requestAnimationFrame(() => {
      frame = undefined;
      if (latest) report(latest);
    });
  });
  observer.observe(element);
  return () => {
    observer.disconnect();
    if (frame !== undefined) cancelAnimationFrame(frame);
  };
}
