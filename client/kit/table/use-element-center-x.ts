import { type RefObject, useLayoutEffect, useState } from "react";

/**
 * Where the element's middle stands across the window, in pixels; nothing before it was measured. Followed while
 * active, and kept afterwards.
 */
export function useElementCenterX(
  element: RefObject<Element | null> | undefined,
  isActive: boolean,
): number | undefined {
  const [centerX, setCenterX] = useState<number>();

  useLayoutEffect(() => {
    const target = element?.current;
    if (!isActive || !target) return;
    const measure = () => {
      const { left, width } = target.getBoundingClientRect();
      setCenterX(left + width / 2);
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(target);
    window.addEventListener("resize", measure);
    return () => {
      observer.disconnect();
      window.removeEventListener("resize", measure);
    };
  }, [element, isActive]);

  return centerX;
}
