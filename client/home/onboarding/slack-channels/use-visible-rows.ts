import { type RefObject, useLayoutEffect, useState } from "react";

/** Are there above and below what is seen, so that scrolling finds them drawn. */
const SPARE_ROWS = 12;

/** Which rows of a long list of equal heights have to be in the page. */
export function useVisibleRows(scroller: RefObject<HTMLElement | null>, count: number, rowHeight: number) {
  const [seen, setSeen] = useState({ first: 0, rows: 0 });
  useLayoutEffect(() => {
    const element = scroller.current;
    if (!element) return undefined;
    const look = () => {
      const first = Math.floor(element.scrollTop / rowHeight);
      const rows = Math.ceil(element.clientHeight / rowHeight) + 1;
      setSeen((before) => (before.first === first && before.rows === rows ? before : { first, rows }));
    };
    look();
    const observer = new ResizeObserver(look);
    observer.observe(element);
    element.addEventListener("scroll", look, { passive: true });
    return () => {
      observer.disconnect();
      element.removeEventListener("scroll", look);
    };
  }, [scroller, rowHeight]);
  // A list that has become shorter is seen from its new end until the browser has scrolled there.
  const first = Math.min(seen.first, Math.max(0, count - seen.rows));
  return {
    start: Math.max(0, first - SPARE_ROWS),
    end: Math.min(count, first + seen.rows + SPARE_ROWS),
  };
}
