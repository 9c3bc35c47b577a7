/** Zoomed pages scroll to fractions of a pixel: this close to a place counts as there. */
export const TOLERANCE_PX = 1;
/** What comes later than this moves nobody any more. */
const LONGEST_MS = 15_000;
/** What has just come into view gets its real height within a few frames. */
const SETTLED_MS = 300;

/** A line at the upper edge of what is shown, and how much of it is scrolled away. */
export interface LineAtEdge {
  readonly index: number;
  readonly hiddenPx: number;
}

export function endOf(element: Element): number {
  return element.scrollHeight - element.clientHeight;
}

export function lineAtEdge(container: Element, lines: HTMLCollection): LineAtEdge {
  const edge = container.getBoundingClientRect().top;
  const hiddenPx = (index: number) => edge - (lines[index]?.getBoundingClientRect().top ?? 0);
  let [index, after] = [0, lines.length];
  while (after - index > 1) {
    const middle = Math.floor((index + after) / 2);
    if (hiddenPx(middle) >= 0) index = middle;
    else after = middle;
  }
  return { index, hiddenPx: hiddenPx(index) };
}

/** How far to scroll until as much of the line is hidden as was. */
export function topOfLine(container: Element, line: Element, hiddenPx: number): number {
  const way = line.getBoundingClientRect().top - container.getBoundingClientRect().top;
  return container.scrollTop + way + hiddenPx;
}

/**
 * Scrolls to where somebody has read. Pictures come after the text: until the content reaches that far, each growth
 * leads closer, unless somebody scrolls. Answers what gives the way up.
 *
 * @param findTop Asked each time: what comes into view may move the place.
 * @param onEnd Hears when a way that was left is over, but not when it is given up.
 */
export function returnToPlace(container: HTMLElement, findTop: () => number, onEnd: () => void): () => void {
  const way = new AbortController();
  const end = () => {
    way.abort();
    onEnd();
  };
  let settling: ReturnType<typeof setTimeout> | undefined;
  const go = () => {
    const top = findTop();
    container.scrollTo({ top, behavior: "instant" });
    clearTimeout(settling);
    if (container.scrollTop >= top - TOLERANCE_PX) settling = setTimeout(end, SETTLED_MS);
  };
  const growth = new ResizeObserver(go);
  for (const child of container.children) growth.observe(child);
  const timer = setTimeout(end, LONGEST_MS);
  go();
  way.signal.addEventListener("abort", () => {
    growth.disconnect();
    clearTimeout(timer);
    clearTimeout(settling);
  });
  const listening = { passive: true, signal: way.signal };
  const endWhenMoved = () => {
    if (Math.abs(container.scrollTop - Math.min(findTop(), endOf(container))) > TOLERANCE_PX) end();
  };
  container.addEventListener("scroll", endWhenMoved, listening);
  for (const event of ["wheel", "touchstart", "keydown", "pointerdown"]) {
    container.addEventListener(event, end, listening);
  }
  return () => way.abort();
}
