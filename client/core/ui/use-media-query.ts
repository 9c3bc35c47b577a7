import { useSyncExternalStore } from "react";

/** Whether the window matches a media query, followed as that changes. */
export function useMediaQuery(query: string): boolean {
  const subscribe = (onChange: () => void) => {
    const list = window.matchMedia(query);
    list.addEventListener("change", onChange);
    return () => list.removeEventListener("change", onChange);
  };
  return useSyncExternalStore(subscribe, () => window.matchMedia(query).matches);
}

/** Whether the device points with something that can rest on an element without pressing it. */
export function useHasHoverPointer(): boolean {
  return useMediaQuery("(hover: hover) and (pointer: fine)");
}

/** Whether fingers are all there is to point with. A keyboard comes up there with each field that gets the focus. */
export function useIsTouchDevice(): boolean {
  return useMediaQuery("(hover: none) and (pointer: coarse)");
}
