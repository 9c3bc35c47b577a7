import { useSyncExternalStore } from "react";

/** Below this width a page has no room for a sidebar beside its content. */
const MOBILE_MAX_PX = 767;

const mobileQuery = window.matchMedia(`(max-width: ${MOBILE_MAX_PX}px)`);

/** Whether the window is as narrow as a phone's. */
export function useIsMobile(): boolean {
  return useSyncExternalStore(watchWidth, () => mobileQuery.matches);
}

function watchWidth(onChange: () => void): () => void {
  mobileQuery.addEventListener("change", onChange);
  return () => mobileQuery.removeEventListener("change", onChange);
}
