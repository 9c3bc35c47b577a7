/** Layout follows the text size that the user chose for the browser, as it was when the page loaded. */
const REM_PX = Number.parseFloat(getComputedStyle(document.documentElement).fontSize) || 16;

export const DEFAULT_SIDEBAR_WIDTH_PX = 16 * REM_PX;
export const MIN_SIDEBAR_WIDTH_PX = 13 * REM_PX;
export const MAX_SIDEBAR_WIDTH_PX = 22 * REM_PX;
/** Dragged narrower than this the sidebar closes. */
export const COLLAPSE_BELOW_PX = MIN_SIDEBAR_WIDTH_PX / 2;
export const MOBILE_SIDEBAR_WIDTH_PX = 18 * REM_PX;
export const RAIL_WIDTH_PX = 3.25 * REM_PX;
export const LABELLED_RAIL_WIDTH_PX = 4 * REM_PX;

export function clampSidebarWidth(width: number): number {
  return Math.min(Math.max(Math.round(width), MIN_SIDEBAR_WIDTH_PX), MAX_SIDEBAR_WIDTH_PX);
}
