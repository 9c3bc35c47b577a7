import { type RefCallback, startTransition, useState } from "react";

interface VisibilityChange extends Event {
  readonly skipped: boolean;
}

/**
 * Whether rows whose drawing the browser skips out of view are near enough to be drawn. Rows that hold the focus or a
 * selection count too.
 */
export function useIsInView(): [ref: RefCallback<HTMLElement>, isInView: boolean] {
  const [isInView, setIsInView] = useState(false);
  const [ref] = useState<RefCallback<HTMLElement>>(() => (element: HTMLElement | null) => {
    if (!element) return;
    // A jump brings many rows into view at once: what they need for it mustn't hold up the next frame.
    const follow = (event: Event) => {
      // What stands in the rows may skip parts of itself.
      if (event.target !== element) return;
      startTransition(() => setIsInView(!(event as VisibilityChange).skipped));
    };
    element.addEventListener("contentvisibilityautostatechange", follow);
    return () => element.removeEventListener("contentvisibilityautostatechange", follow);
  });
  return [ref, isInView];
}
