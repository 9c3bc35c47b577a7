import type { Point, Rectangle, Size } from "@/host/platform/window";
import type { PillState } from "@/shared/bridge/payloads/meetings";
import { PILL_SIZES, promptSize } from "@/shared/meetings/pill-size";

export type PillVariant = PillState["pillVariant"];
export type PillPlacement = PillState["placement"];

/** The rest of the window is transparent, and leaves room for what opens beside the content. */
export const WINDOW_SIZE: Size = { width: 422, height: 372 };
/** Where the content stands while nothing has placed it. */
export const FIRST_PLACEMENT: PillPlacement = { centerX: 31, bottom: 12 };

/** Between the content and the edges of the work area. */
const EDGE_MARGIN_PX = 12;

/** From the anchor to the centre and to the bottom of the content. */
const ANCHOR = { toCenterX: 19, toBottom: 96 };
const DEFAULT_ANCHOR_FROM_RIGHT_PX = 120;

/** From the window's left edge, margin aside, to the content's centre. */
const CENTER_NEAR_LEFT_PX = 64;
/** The same where what opens beside the pill has no room on its right, and how much it wants there. */
const CENTER_NEAR_RIGHT_PX = 302;

interface PlacedContent {
  readonly variant: PillVariant;
  readonly isPrompt: boolean;
}

export function defaultAnchor({ x, y, width, height }: Rectangle): Point {
  return {
    x: x + width - DEFAULT_ANCHOR_FROM_RIGHT_PX,
    y: y + (height - ANCHOR.toBottom) / 2,
  };
}

/** The middle of the content: the display that has it is where the content belongs. */
export function contentCenter(anchor: Point, content: PlacedContent): Point {
  return {
    x: anchor.x + ANCHOR.toCenterX,
    y: anchor.y + ANCHOR.toBottom - contentSize(content).height / 2,
  };
}

/** Keeps the content where the anchor says, as far as the work area lets it. */
export function placeWindow(
  anchor: Point,
  area: Rectangle,
  content: PlacedContent,
): { readonly bounds: Rectangle; readonly placement: PillPlacement } {
  const { width: contentWidth, height: contentHeight } = contentSize(content);
  const right = area.x + area.width;
  const bottom = area.y + area.height;
  const centerX = held(
    anchor.x + ANCHOR.toCenterX,
    area.x + contentWidth / 2 + EDGE_MARGIN_PX,
    right - contentWidth / 2 - EDGE_MARGIN_PX,
  );
  const contentBottom = held(
    anchor.y + ANCHOR.toBottom,
    area.y + contentHeight + EDGE_MARGIN_PX,
    bottom - EDGE_MARGIN_PX,
  );

  const width = Math.min(WINDOW_SIZE.width, area.width);
  const height = Math.min(WINDOW_SIZE.height, area.height);
  const opensToTheLeft =
    content.variant === "horizontal" && !content.isPrompt && centerX + CENTER_NEAR_RIGHT_PX > right;
  const wantedX = centerX - (opensToTheLeft ? CENTER_NEAR_RIGHT_PX : CENTER_NEAR_LEFT_PX + EDGE_MARGIN_PX);
  const x = Math.round(held(wantedX, area.x, right - width));
  const y = Math.round(held(contentBottom - height + EDGE_MARGIN_PX, area.y, bottom - height));
  return {
    bounds: { x, y, width, height },
    placement: { centerX: centerX - x, bottom: y + height - contentBottom },
  };
}

/** Where a window that stands like this has its anchor. */
export function anchorOf({ x, y, height }: Rectangle, { centerX, bottom }: PillPlacement): Point {
  return { x: x + centerX - ANCHOR.toCenterX, y: y + height - bottom - ANCHOR.toBottom };
}

function contentSize({ variant, isPrompt }: PlacedContent): Size {
  return isPrompt ? promptSize(variant) : PILL_SIZES[variant];
}

/** The lower bound wins where there is no room between the two. */
function held(value: number, lower: number, upper: number): number {
  return Math.max(lower, Math.min(upper, value));
}
