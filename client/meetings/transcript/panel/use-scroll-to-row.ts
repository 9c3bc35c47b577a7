import { type RefObject, useEffect, useRef } from "react";

/** A list that has just opened has its place by then. */
const SCROLL_AFTER_MS = 300;

/** Brings a row to the middle of its list when that is asked for. */
export function useScrollToRow<Row extends HTMLElement>(
  shouldScrollIntoView: boolean,
  behavior: ScrollBehavior,
): RefObject<Row | null> {
  const row = useRef<Row>(null);
  useEffect(() => {
    if (!shouldScrollIntoView) return undefined;
    const scroll = () => row.current?.scrollIntoView({ block: "center", behavior });
    const timer = setTimeout(scroll, SCROLL_AFTER_MS);
    return () => clearTimeout(timer);
  }, [shouldScrollIntoView, behavior]);
  return row;
}
