import { type RefObject, useEffect, useState } from "react";
import { watchScrolling } from "./watch-scrolling";

interface ScrollEdgesOptions {
  axis?: "x" | "y";
  /** This near to an edge counts as at it. */
  threshold?: number;
}

export interface ScrollEdges {
  isAtStart: boolean;
  isAtEnd: boolean;
}

/** Whether more lies before and behind what a scroll container shows, for fades and shadows at its edges. */
export function useScrollEdges(
  container: RefObject<HTMLElement | null>,
  { axis = "y", threshold = 1 }: ScrollEdgesOptions = {},
): ScrollEdges {
  const [edges, setEdges] = useState<ScrollEdges>({ isAtStart: true, isAtEnd: false });

  useEffect(() => {
    const element = container.current;
    if (!element) return undefined;
    return watchScrolling(element, () => {
      const next = edgesOf(element, axis, threshold);
      setEdges((known) =>
        known.isAtStart === next.isAtStart && known.isAtEnd === next.isAtEnd ? known : next,
      );
    });
  }, [container, axis, threshold]);

  return edges;
}

function edgesOf(element: HTMLElement, axis: "x" | "y", threshold: number): ScrollEdges {
  const position = axis === "y" ? element.scrollTop : element.scrollLeft;
  const overflow =
    axis === "y" ? element.scrollHeight - element.clientHeight : element.scrollWidth - element.clientWidth;
  return { isAtStart: position <= threshold, isAtEnd: position >= Math.max(0, overflow) - threshold };
}
