/*
 * Measures a scrolling element and turns its offsets into flags that say in which directions there
 * is more to see. The element is taken from the reference once it exists, then watched, and each
 * report is measured afresh. State is replaced only when a flag has changed, so scrolling in the
 * middle of the content doesn't draw the component again.
 */
import { type RefObject, useEffect, useState } from "react";
import { watchScrolling } from "@/client/kit/basics/watch-scrolling";
import { useReferencedElement } from "./use-referenced-element";

/** Zoomed pages scroll to fractions of a pixel: this close to an edge counts as at it. */
const TOLERANCE_PX = 1;

/**
 * Holds until the first measurement: nothing to scroll, at both ends at once. The state's type is
 * derived from it, so a new flag starts here.
 */
const AT_REST = {
  isScrollable: false,
  isScrolledToTop: true,
  isScrolledToBottom: true,
  canScrollUp: false,
  canScrollDown: false,
  isScrollableLeft: false,
  isScrollableRight: false,
  canScrollLeft: false,
  canScrollRight: false,
};

export type ScrollOverflowState = Readonly<typeof AT_REST>;

/** Where a scrolling element stands, for shadows and buttons that appear only where there is more to see. */
export function useScrollOverflow(container: RefObject<HTMLElement | null>): ScrollOverflowState {
  const element = useReferencedElement(container);
  const [overflow, setOverflow] = useState<ScrollOverflowState>(AT_REST);

  useEffect(() => {
    if (!element) return undefined;
    return watchScrolling(element, () => {
      const next = overflowOf(element);
      // Handing back the known object lets React skip the update.
      setOverflow((known) => (isSame(known, next) ? known : next));
    });
  }, [element]);

  return overflow;
}

function overflowOf(element: HTMLElement): ScrollOverflowState {
  const { scrollTop, scrollHeight, clientHeight, scrollLeft, scrollWidth, clientWidth } = element;
  const isScrollable = scrollHeight > clientHeight;
  const isScrolledToTop = scrollTop <= TOLERANCE_PX;
  // With content of 300 in a box of 100 the end is at 200; an offset of 199.5 already counts as
  // the bottom.
  const isScrolledToBottom = Math.abs(scrollHeight - clientHeight - scrollTop) <= TOLERANCE_PX;
  const isWider = scrollWidth > clientWidth;
  const isScrollableLeft = scrollLeft > TOLERANCE_PX;
  const isScrollableRight = isWider && Math.abs(scrollWidth - clientWidth - scrollLeft) > TOLERANCE_PX;
  return {
    isScrollable,
    isScrolledToTop,
    isScrolledToBottom,
    canScrollUp: isScrollable && !isScrolledToTop,
    canScrollDown: isScrollable && !isScrolledToBottom,
    isScrollableLeft,
    isScrollableRight,
    canScrollLeft: isWider && isScrollableLeft,
    canScrollRight: isScrollableRight,
  };
}

function isSame(one: ScrollOverflowState, other: ScrollOverflowState): boolean {
  // Comparing one level is enough, as each flag is a plain boolean.
  return (Object.keys(one) as (keyof ScrollOverflowState)[]).every((flag) => one[flag] === other[flag]);
}
