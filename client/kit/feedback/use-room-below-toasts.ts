import { type RefObject, useLayoutEffect } from "react";

/** Toasts stand so near to the window's right edge, their own width included. */
const TOASTS_REACH_PX = 372;

let toaster: HTMLElement | null = null;
let room = "";

/** Keeps toasts above a part at the window's lower edge where they would cover its controls. */
export function useRoomBelowToasts(partRef: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const part = partRef.current;
    if (!part) return undefined;
    const observer = new ResizeObserver(() => {
      const { right, height } = part.getBoundingClientRect();
      // A part that floats stands higher than the edge; where it will stand counts, not where it still moves.
      const isFloating = getComputedStyle(part).position === "fixed";
      const room = isFloating ? window.innerHeight - part.offsetTop : height;
      setRoom(right > window.innerWidth - TOASTS_REACH_PX ? `${room}px` : "");
    });
    observer.observe(part);
    observer.observe(document.documentElement);
    return () => {
      observer.disconnect();
      setRoom("");
    };
  }, [partRef]);
}

/** For the `ref` of the window's toasts, which may come later than what they make room for. */
export function makeRoomBelow(element: HTMLElement | null): void {
  toaster = element;
  setRoom(room);
}

/** Set on the toasts alone: on the page's root each change would have the whole window's styles worked out anew. */
function setRoom(height: string): void {
  room = height;
  toaster?.style.setProperty("--toaster-room", height);
}
