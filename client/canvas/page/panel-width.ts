import type { LayoutMode } from "./layout-mode";

/** The width of the chat until somebody drags the panel's edge. */
const CHAT_WIDTH_PX = 400;
const SMALLEST_CHAT_WIDTH_PX = 320;
/** Wider, lines of a chat would only move apart: a larger window gives its room to the panel. */
const LARGEST_CHAT_WIDTH_PX = 760;
const SMALLEST_PANEL_WIDTH_PX = 420;
/** A panel that is dragged to less is meant to go. */
const CLOSING_PANEL_WIDTH_PX = 200;

/** Below this width there is no room for a chat beside a panel. */
export const ROOM_FOR_BOTH_PX = SMALLEST_CHAT_WIDTH_PX + SMALLEST_PANEL_WIDTH_PX;

/**
 * The panel's width in pixels. A closed panel keeps the width with which it would open.
 * @param layoutWidth Of chat and panel together; null while it isn't measured.
 * @param widthPreference What somebody has dragged the panel to, if anybody has.
 */
export function panelTargetWidth(
  mode: LayoutMode,
  layoutWidth: number | null,
  widthPreference: number | null,
): number {
  if (layoutWidth === null) return widthPreference ?? SMALLEST_PANEL_WIDTH_PX;
  if (mode === "canvas-expanded" || layoutWidth < ROOM_FOR_BOTH_PX) return layoutWidth;
  return withinLimits(widthPreference ?? layoutWidth - CHAT_WIDTH_PX, layoutWidth);
}

export type PanelDrag =
  { readonly close: true } | { readonly close: false; readonly widthPreference: number };

/** The outcome of dragging the panel's edge: a width within the limits or, when it gets too narrow, a closed panel. */
export function resolvePanelDrag(requestedWidth: number, layoutWidth: number): PanelDrag {
  if (requestedWidth < CLOSING_PANEL_WIDTH_PX) return { close: true };
  return { close: false, widthPreference: withinLimits(requestedWidth, layoutWidth) };
}

/** The narrowest and the widest that a drag leaves a panel. */
export function panelWidthLimits(layoutWidth: number): {
  readonly smallest: number;
  readonly largest: number;
} {
  const largest = layoutWidth - SMALLEST_CHAT_WIDTH_PX;
  return {
    largest,
    smallest: Math.min(Math.max(SMALLEST_PANEL_WIDTH_PX, layoutWidth - LARGEST_CHAT_WIDTH_PX), largest),
  };
}

function withinLimits(width: number, layoutWidth: number): number {
  const { smallest, largest } = panelWidthLimits(layoutWidth);
  return Math.round(Math.min(Math.max(width, smallest), largest));
}
