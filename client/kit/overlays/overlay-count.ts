/** Sent on the window with the new `count` whenever a dimming backdrop appears or goes. */
export const dialogOverlayCountEvent = "korvel-dialog-overlay-count-changed";

export interface DialogOverlayCount {
  count: number;
}

let openOverlays = 0;

/**
 * Counts a backdrop that dims the window for as long as it is on screen, so that the desktop host can dim the title
 * bar with it. Answers the function that ends it; with `isCounted` false nothing happens.
 */
export function trackDialogOverlay(isCounted: boolean): () => void {
  if (!isCounted || typeof window === "undefined") return () => {};
  announceCount(openOverlays + 1);
  return () => announceCount(Math.max(0, openOverlays - 1));
}

function announceCount(count: number): void {
  openOverlays = count;
  window.dispatchEvent(new CustomEvent<DialogOverlayCount>(dialogOverlayCountEvent, { detail: { count } }));
}
