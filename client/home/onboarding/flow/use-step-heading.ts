import { type RefObject, useEffect, useRef } from "react";

/** Stands at a step's heading, which takes the focus when the step opens. It needs a `tabIndex` of -1. */
export function useStepHeading(): RefObject<HTMLHeadingElement | null> {
  const heading = useRef<HTMLHeadingElement>(null);
  useEffect(() => {
    // The button that led here is gone: screen readers go on with the new step, and so does Tab.
    if (document.activeElement === document.body) heading.current?.focus({ preventScroll: true });
  }, []);
  return heading;
}
