interface AnchorListener {
  readonly onMove: (rect: DOMRect) => void;
  /** The element is no longer there, or no longer in the window. */
  readonly onGone: () => void;
}

/** Watches where an element stands while things scroll around it. Returns what ends that. */
export function followAnchor(anchor: Element, { onMove, onGone }: AnchorListener): () => void {
  let frame: number | undefined;
  const measure = () => {
    frame = undefined;
    const rect = anchor.getBoundingClientRect();
    const isInWindow = anchor.isConnected && rect.bottom >= 0 && rect.top <= window.innerHeight;
    if (isInWindow) onMove(rect);
    else onGone();
  };
  const measureSoon = () => {
    frame ??= requestAnimationFrame(measure);
  };
  window.addEventListener("scroll", measureSoon, { capture: true, passive: true });
  window.addEventListener("resize", measureSoon);
  return () => {
    window.removeEventListener("scroll", measureSoon, { capture: true });
    window.removeEventListener("resize", measureSoon);
    if (frame !== undefined) cancelAnimationFrame(frame);
  };
}
