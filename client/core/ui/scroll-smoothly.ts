/** The browser draws what comes into view first, and needs so many frames until all of it has its height. */
const SETTLED_AFTER_FRAMES = 3;
/** No glide takes longer. */
const LONGEST_MS = 1500;

let latest = new AbortController();

/**
 * Brings an element into view, gliding unless somebody wants little movement. What is out of sight in a long list has
 * only an estimated height, and a glide that passes much of it ends elsewhere: the last screen is all that is glided over.
 */
export function scrollSmoothly(element: Element, block: ScrollLogicalPosition): void {
  latest.abort();
  const way = new AbortController();
  latest = way;
  const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
  const scroller = scrollerOf(element);
  const screen = scroller?.clientHeight ?? 0;
  if (scroller && !isCalm) stopWhenMoved(scroller, way);
  const glide = () => {
    element.scrollIntoView({ block, behavior: "smooth" });
    // What has come into view on the way may have moved the place, and so may what does on the rest of it.
    const settle = () => element.scrollIntoView({ block, behavior: "smooth" });
    scroller?.addEventListener("scrollend", settle, { signal: way.signal });
    setTimeout(() => way.abort(), LONGEST_MS);
  };
  const distance = element.getBoundingClientRect().top - (scroller?.getBoundingClientRect().top ?? 0);
  if (!isCalm && distance > -screen && distance < 2 * screen) {
    glide();
    return;
  }
  element.scrollIntoView({ block, behavior: "instant" });
  if (isCalm) return;
  scroller?.scrollBy({ top: distance > 0 ? -screen : screen, behavior: "instant" });
  const glideAfter = (frames: number) => {
    if (frames > 0) requestAnimationFrame(() => glideAfter(frames - 1));
    else if (!way.signal.aborted) glide();
  };
  glideAfter(SETTLED_AFTER_FRAMES);
}

/** Whoever scrolls on the way stays where they are: the browser would lead them on. */
function stopWhenMoved(scroller: Element, way: AbortController): void {
  const stop = () => {
    way.abort();
    scroller.scrollTo({ top: scroller.scrollTop, behavior: "instant" });
  };
  for (const event of ["wheel", "touchstart", "keydown", "pointerdown"]) {
    scroller.addEventListener(event, stop, { capture: true, passive: true, signal: way.signal });
  }
}

export function scrollerOf(element: Element): Element | null {
  let scroller = element.parentElement;
  while (scroller && !/auto|scroll/.test(getComputedStyle(scroller).overflowY))
    scroller = scroller.parentElement;
  return scroller;
}
