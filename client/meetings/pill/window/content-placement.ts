import type { PillState } from "@/shared/bridge/payloads/meetings";
import { PILL_SIZES } from "@/shared/meetings/pill-size";

type Placement = PillState["placement"];

interface Size {
  readonly width: number;
  readonly height: number;
}

/** Where something stands in the window, in pixels: by its upper end, or by its lower one. */
export interface PlacedPanel {
  readonly left: number;
  readonly width: number;
  readonly height: number;
  readonly top?: number;
  readonly bottom?: number;
}

const PANEL_WIDTH_PX = 320;
const PANEL_MAX_HEIGHT_PX = 240;
/** Between the pill and its panel, and between the panel and the window's edges. */
const GAP_PX = 8;

/** Above the horizontal pill or below it, where there is more room. */
export function placePanel({ centerX, bottom }: Placement, window: Size): PlacedPanel {
  const pill = PILL_SIZES.horizontal;
  const pillTop = bottom + pill.height;
  const above = window.height - pillTop - 2 * GAP_PX;
  const below = bottom - 2 * GAP_PX;

  const fromLeftEdge = centerX - pill.width / 2;
  const hasRoomOnRight = fromLeftEdge + PANEL_WIDTH_PX <= window.width - GAP_PX;
  const left = hasRoomOnRight ? fromLeftEdge : centerX + pill.width / 2 - PANEL_WIDTH_PX;
  return {
    left: Math.max(GAP_PX, left),
    width: PANEL_WIDTH_PX,
    height: Math.min(PANEL_MAX_HEIGHT_PX, Math.max(above, below)),
    ...(above >= below ? { bottom: pillTop + GAP_PX } : { top: window.height - bottom + GAP_PX }),
  };
}

/** Beside the vertical pill, which leaves less room above it: on the side that has more, level with its lower end. */
export function placePanelBeside({ centerX, bottom }: Placement, window: Size): PlacedPanel {
  const pill = PILL_SIZES.vertical;
  const onLeft = centerX - pill.width / 2 - 2 * GAP_PX;
  const onRight = window.width - centerX - pill.width / 2 - 2 * GAP_PX;
  const width = Math.min(PANEL_WIDTH_PX, Math.max(onLeft, onRight));
  const height = Math.min(PANEL_MAX_HEIGHT_PX, window.height - 2 * GAP_PX);
  return {
    left: onRight >= onLeft ? centerX + pill.width / 2 + GAP_PX : centerX - pill.width / 2 - GAP_PX - width,
    width,
    height,
    bottom: Math.max(GAP_PX, Math.min(bottom, window.height - GAP_PX - height)),
  };
}

/** Whether the pointer is over an element, its edges included. */
export function isOver(element: Element, pointer: { readonly clientX: number; readonly clientY: number }) {
  const { left, right, top, bottom } = element.getBoundingClientRect();
  const { clientX: x, clientY: y } = pointer;
  return x >= left && x <= right && y >= top && y <= bottom;
}
