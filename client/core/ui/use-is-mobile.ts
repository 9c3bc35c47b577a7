import { useMediaQuery } from "./use-media-query";

/** Below this width a page has no room for a sidebar beside its content. */
const MOBILE_MAX_PX = 767;

/** Whether the window is as narrow as a phone's. */
export function useIsMobile(): boolean {
  return useMediaQuery(`(max-width: ${MOBILE_MAX_PX}px)`);
}
