import { type RefObject, useEffect, useRef } from "react";
import type { scrollSmoothly } from "@/client/core/ui/scroll-smoothly";

/** A list that has just opened has its place by then. */
const SCROLL_AFTER_MS = 300;

/** Brings a row to the middle of its list when that is asked for. */
export function useScrollToRow<Row extends HTMLElement>(
  shouldScrollIntoView: boolean,
  scroll: typeof scrollSmoothly,
): RefObject<Row | null> {
  const row = useRef<Row>(null);
  useEffect(() => {
    if (!shouldScrollIntoView) return undefined;
    const timer = setTimeout(() => scroll(() => row.current, "center"), SCROLL_AFTER_MS);
    return () => clearTimeout(timer);
  }, [shouldScrollIntoView, scroll]);
  return row;
}
