import { useSyncExternalStore } from "react";

/**
 * What held when it was last asked on the screen. Paper is narrower: a page drawn anew for it would lose what is open,
 * scrolled and typed there.
 */
const answersOnScreen = new Map<string, boolean>();

/** Whether the window matches a media query, followed as that changes. */
export function useMediaQuery(query: string): boolean {
  const subscribe = (onChange: () => void) => {
    const list = window.matchMedia(query);
    list.addEventListener("change", onChange);
    return () => list.removeEventListener("change", onChange);
  };
  return useSyncExternalStore(subscribe, () => matchesOnScreen(query));
}

function matchesOnScreen(query: string): boolean {
  const { matches } = window.matchMedia(query);
  if (!window.matchMedia("print").matches) answersOnScreen.set(query, matches);
  return answersOnScreen.get(query) ?? matches;
}

/** Whether the device points with something that can rest on an element without pressing it. */
export function useHasHoverPointer(): boolean {
  return useMediaQuery("(hover: hover) and (pointer: fine)");
}

/** Whether fingers are all there is to point with. A keyboard comes up there with each field that gets the focus. */
export function useIsTouchDevice(): boolean {
  return useMediaQuery("(hover: none) and (pointer: coarse)");
}
