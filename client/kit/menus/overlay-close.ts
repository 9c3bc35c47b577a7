import { createContext } from "react";

export const overlayCloseEvent = "korvel-close-overlays";

/**
 * Set by the pages of small floating windows: the pointer that leaves such a page is in another application, so its
 * menus and tooltips have to close by themselves.
 */
export const OverlayCloseEventContext = createContext(false);

/** Closes every open menu and tooltip of a page that set `OverlayCloseEventContext`. */
export function closeAllOverlays(): void {
  window.dispatchEvent(new Event(overlayCloseEvent));
}
