import { type RefObject, useEffect } from "react";

let isHeldByStyle: boolean | undefined;

/**
 * Keeps a table's head in view where the style sheet can't: in many browsers an area that scrolls sideways holds its
 * content back downwards too. There the browser moves the head along with its own scrolling.
 */
export function useHeadInView(area: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const container = area.current;
    const head = container?.querySelector("thead");
    if (!container || !head) return undefined;
    isHeldByStyle ??= getComputedStyle(container).overflowY === "clip";
    if (isHeldByStyle || !("ViewTimeline" in window)) return undefined;

    const timeline = new ViewTimeline({ subject: container });
    let animation: Animation | undefined;
    const observer = new ResizeObserver(() => {
      const way = container.clientHeight - head.offsetHeight;
      animation?.cancel();
      animation = head.animate(
        { translate: ["0", `0 ${way}px`] },
        {
          timeline,
          fill: "both",
          // While the table's upper edge is out of view, as far as there are rows.
          rangeStart: "exit-crossing 0%",
          rangeEnd: `exit-crossing ${way}px`,
        },
      );
    });
    observer.observe(container);
    return () => {
      observer.disconnect();
      animation?.cancel();
    };
  }, [area]);
}
