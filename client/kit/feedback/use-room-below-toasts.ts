import { type RefObject, useLayoutEffect } from "react";

/** Toasts stand so near to the window's right edge, their own width included. */
const TOASTS_REACH_PX = 372;
const HEIGHT_PROPERTY = "--toaster-room";

/** Keeps toasts above a part at the window's lower edge where they would cover its controls. */
export function useRoomBelowToasts(partRef: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const part = partRef.current;
    if (!part) return undefined;
    const { documentElement: root } = document;
    const observer = new ResizeObserver(() => {
      const { right, height } = part.getBoundingClientRect();
      const isBelow = right > window.innerWidth - TOASTS_REACH_PX;
      // Every change has the whole window's styles worked out anew. Most parts stand beside the toasts.
      const room = isBelow ? `${height}px` : "";
      if (root.style.getPropertyValue(HEIGHT_PROPERTY) !== room) {
        root.style.setProperty(HEIGHT_PROPERTY, room);
      }
    });
    observer.observe(part);
    observer.observe(root);
    return () => {
      observer.disconnect();
      root.style.removeProperty(HEIGHT_PROPERTY);
    };
  }, [partRef]);
}
