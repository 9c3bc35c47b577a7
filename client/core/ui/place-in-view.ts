import { endOf, TOLERANCE_PX } from "./return-to-place";

/** Something on a page. A long text has its edges far from the part that is meant. */
export type Place = Element | Range;
/** Where in the view it is to stand. What is higher than the view begins at its top. */
export type PlaceInView = "start" | "center";

const CAN_SCROLL = /auto|scroll/;

export function elementOf(place: Place | null): Element | null {
  if (!place || place instanceof Element) return place;
  const { startContainer: start } = place;
  return start instanceof Element ? start : start.parentElement;
}

/** What scrolls a place up and down, or will once its content is longer. */
export function scrollerOf(place: Place | null): Element | null {
  const scrollers = scrollersAround(place).flatMap(({ element, scrollsY }) => (scrollsY ? element : []));
  return scrollers.find((element) => endOf(element) > TOLERANCE_PX) ?? scrollers[0] ?? null;
}

/** How far below the upper edge of its scroller a place begins; null once it is gone. */
export function heightIn(scroller: Element, place: Place | null): number | null {
  const box = boxOf(place);
  return box && box.top - scroller.getBoundingClientRect().top;
}

/** None for what is gone or hidden. */
function boxOf(place: Place | null): DOMRect | null {
  // Text far from view has no lines yet. The browser lays them out for whoever asks an element, but not for a range.
  elementOf(place)?.getBoundingClientRect();
  return place?.getClientRects().length ? place.getBoundingClientRect() : null;
}

/** Whether a place begins in what is shown of the text around it. */
export function isInView(place: Place | null): boolean {
  const scroller = scrollerOf(place);
  if (!scroller) return true;
  const height = heightIn(scroller, place);
  return height === null || (height >= 0 && height < scroller.clientHeight);
}

/** Does what the browser's `scrollIntoView` does for elements. Answers whether there was any way to go. */
export function scrollToPlace(place: Place | null, inView: PlaceInView, behavior: ScrollBehavior): boolean {
  const box = boxOf(place);
  if (!box) return false;
  const { width, height, left, top } = box;
  const margin =
    place instanceof Element ? Number.parseFloat(getComputedStyle(place).scrollMarginBlockStart) : 0;
  /** How far the scrollers within have moved it already. */
  const moved = { left: 0, top: 0 };
  let isOnWay = false;
  for (const { element: scroller, scrollsX, scrollsY } of scrollersAround(place)) {
    const view = scroller.getBoundingClientRect();
    const [roomBeside, roomAbove] = [scroller.clientWidth - width, scroller.clientHeight - height];
    const fromLeft = left - moved.left - view.left;
    const fromTop = top - moved.top - view.top;
    const isBeside = fromLeft < 0 || fromLeft > roomBeside;
    const { scrollLeft, scrollTop } = scroller;
    const goal = { left: scrollLeft, top: scrollTop };
    if (scrollsX && isBeside) {
      const wanted = scrollLeft + fromLeft - Math.max(roomBeside / 2, 0);
      goal.left = between(0, wanted, scroller.scrollWidth - scroller.clientWidth);
    }
    if (scrollsY) {
      const above = inView === "center" && roomAbove > 0 ? roomAbove / 2 : margin;
      goal.top = between(0, scrollTop + fromTop - above, endOf(scroller));
    }
    moved.left += goal.left - scrollLeft;
    moved.top += goal.top - scrollTop;
    const isThere =
      Math.abs(goal.left - scrollLeft) <= TOLERANCE_PX && Math.abs(goal.top - scrollTop) <= TOLERANCE_PX;
    if (isThere) continue;
    scroller.scrollTo({ ...goal, behavior });
    isOnWay = true;
  }
  return isOnWay;
}

interface Scroller {
  readonly element: Element;
  readonly scrollsX: boolean;
  readonly scrollsY: boolean;
}

/** From the innermost to the outermost. */
function scrollersAround(place: Place | null): Scroller[] {
  const scrollers: Scroller[] = [];
  let element = place instanceof Element ? place.parentElement : elementOf(place);
  for (; element; element = element.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(element);
    const [scrollsX, scrollsY] = [CAN_SCROLL.test(overflowX), CAN_SCROLL.test(overflowY)];
    if (scrollsX || scrollsY) scrollers.push({ element, scrollsX, scrollsY });
  }
  return scrollers;
}

function between(least: number, wanted: number, most: number): number {
  return Math.max(least, Math.min(wanted, most));
}
