/** Zoomed pages scroll to fractions of a pixel: this close to a place counts as there. */
export const TOLERANCE_PX = 1;
/** What comes later than this moves nobody any more. */
const LONGEST_MS = 15_000;

export function endOf(element: HTMLElement): number {
  return element.scrollHeight - element.clientHeight;
}

/**
 * Scrolls to where somebody has read. Pictures come after the text: until the content reaches that far, each growth
 * leads closer, unless somebody scrolls. Answers what gives the way up, or null when there is none left.
 *
 * @param onEnd Hears when a way that was left is over, but not when it is given up.
 */
export function returnToPlace(container: HTMLElement, top: number, onEnd: () => void): (() => void) | null {
  const go = () => container.scrollTo({ top, behavior: "instant" });
  const isThere = () => container.scrollTop >= top - TOLERANCE_PX;
  go();
  if (isThere()) return null;

  const way = new AbortController();
  const end = () => {
    way.abort();
    onEnd();
  };
  const growth = new ResizeObserver(() => {
    go();
    if (isThere()) end();
  });
  for (const child of container.children) growth.observe(child);
  const timer = setTimeout(end, LONGEST_MS);
  way.signal.addEventListener("abort", () => {
    growth.disconnect();
    clearTimeout(timer);
  });
  const listening = { passive: true, signal: way.signal };
  const endWhenMoved = () => {
    if (Math.abs(container.scrollTop - Math.min(top, endOf(container))) > TOLERANCE_PX) end();
  };
  container.addEventListener("scroll", endWhenMoved, listening);
  for (const event of ["wheel", "touchstart", "keydown", "pointerdown"]) {
    container.addEventListener(event, end, listening);
  }
  return () => way.abort();
}
