/** The browser draws what comes into view first, and needs so many frames until all of it has its height. */
const SETTLED_AFTER_FRAMES = 3;

let latest = 0;

/**
 * Brings an element into view, gliding unless somebody wants little movement. What is out of sight in a long list has
 * only an estimated height, and a glide that passes much of it ends elsewhere: the last screen is all that is glided over.
 */
export function scrollSmoothly(element: Element, block: ScrollLogicalPosition): void {
  const own = ++latest;
  const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
  const scroller = scrollerOf(element);
  const screen = scroller?.clientHeight ?? 0;
  const way = element.getBoundingClientRect().top - (scroller?.getBoundingClientRect().top ?? 0);
  if (!isCalm && way > -screen && way < 2 * screen) {
    element.scrollIntoView({ block, behavior: "smooth" });
    return;
  }
  element.scrollIntoView({ block, behavior: "instant" });
  if (isCalm) return;
  scroller?.scrollBy({ top: way > 0 ? -screen : screen, behavior: "instant" });
  const glideAfter = (frames: number) => {
    if (frames > 0) requestAnimationFrame(() => glideAfter(frames - 1));
    else if (own === latest) element.scrollIntoView({ block, behavior: "smooth" });
  };
  glideAfter(SETTLED_AFTER_FRAMES);
}

export function scrollerOf(element: Element): Element | null {
  let scroller = element.parentElement;
  while (scroller && !/auto|scroll/.test(getComputedStyle(scroller).overflowY))
    scroller = scroller.parentElement;
  return scroller;
}
