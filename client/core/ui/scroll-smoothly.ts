import {
  elementOf,
  heightIn,
  type Place,
  type PlaceInView,
  scrollerOf,
  scrollToPlace,
} from "./place-in-view";
import { TOLERANCE_PX } from "./return-to-place";

/** The browser draws what comes into view first, and needs so many frames until all of it has its height. */
const SETTLED_AFTER_FRAMES = 3;
/** Where others write above it all the time, a place would stand elsewhere after each glide. */
const MOST_GLIDES = 2;
/** What comes later than this moves nobody any more. */
const LONGEST_MS = 15_000;

/** What is led to. Whatever may be drawn anew on the way is looked for each time. */
type Goal = Element | (() => Place | null);

let latest = new AbortController();

/**
 * Brings something into view, gliding unless somebody wants little movement, and keeps it there while pictures come and
 * others write above it. What is out of sight in a long list has only an estimated height, and a glide that passes much
 * of it ends elsewhere: the last screen is all that is glided over.
 */
export function scrollSmoothly(goal: Goal, inView: PlaceInView): void {
  const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
  leadTo(goal, inView, isCalm ? "instant" : "smooth");
}

/** The same at once, for what opens a page or a panel of its own. */
export function scrollAtOnce(goal: Goal, inView: PlaceInView): void {
  leadTo(goal, inView, "instant");
}

function leadTo(goal: Goal, inView: PlaceInView, behavior: "smooth" | "instant"): void {
  latest.abort();
  const way = new AbortController();
  latest = way;
  const find = typeof goal === "function" ? goal : () => goal;
  const scroller = scrollerOf(find());
  if (!scroller) {
    elementOf(find())?.scrollIntoView({ block: inView, behavior });
    return;
  }
  stopWhenMoved(scroller, way);
  setTimeout(() => way.abort(), LONGEST_MS);
  let glides = 0;
  const goOn = () => {
    // What has come into view on the way may have moved the place.
    const isLast = ++glides > MOST_GLIDES;
    if (scrollToPlace(find(), inView, isLast ? "instant" : behavior) && !isLast) return;
    scroller.removeEventListener("scrollend", goOn, true);
    keepStill(find, scroller, way);
  };
  const glide = () => {
    // The last to arrive may be a block within that scrolls sideways.
    scroller.addEventListener("scrollend", goOn, { capture: true, signal: way.signal });
    goOn();
  };

  const screen = scroller.clientHeight;
  const distance = heightIn(scroller, find()) ?? 0;
  if (behavior === "smooth" && distance > -screen && distance < 2 * screen) {
    glide();
    return;
  }
  // The lines of a long block that nobody has seen stand where they belong only once it is drawn.
  elementOf(find())?.scrollIntoView({ block: "center", behavior: "instant" });
  const jump = (frames: number) => {
    if (way.signal.aborted) return;
    scrollToPlace(find(), inView, "instant");
    if (behavior === "smooth") {
      scroller.scrollBy({ top: distance > 0 ? -screen : screen, behavior: "instant" });
    }
    if (frames > 0) requestAnimationFrame(() => jump(frames - 1));
    else glide();
  };
  jump(SETTLED_AFTER_FRAMES);
}

/** Keeps a place at its height in the view, whatever grows above it there, until the list is scrolled. */
function keepStill(find: () => Place | null, scroller: Element, way: AbortController): void {
  const measure = () => ({ height: heightIn(scroller, find()) ?? Number.NaN, top: scroller.scrollTop });
  let still = measure();
  const endWhenScrolled = () => {
    const { height, top } = measure();
    const scrolled = top - still.top;
    // The browser scrolls, too, but no further than what has grown: it keeps something else in view in its place.
    const grown = scrolled + height - still.height;
    const [least, most] = [Math.min(grown, 0), Math.max(grown, 0)];
    if (scrolled < least - TOLERANCE_PX || scrolled > most + TOLERANCE_PX) way.abort();
  };
  const growth = new ResizeObserver(() => {
    endWhenScrolled();
    if (way.signal.aborted) return;
    const moved = measure().height - still.height;
    if (Math.abs(moved) > TOLERANCE_PX) scroller.scrollBy({ top: moved, behavior: "instant" });
    still = measure();
    const isGone = Number.isNaN(still.height);
    if (isGone) way.abort();
  });
  for (const child of scroller.children) growth.observe(child);
  scroller.addEventListener("scroll", endWhenScrolled, { passive: true, signal: way.signal });
  way.signal.addEventListener("abort", () => growth.disconnect());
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
