import { clamp } from "@/shared/plain-values";

export type Point = {
  readonly x: number;
  readonly y: number;
};

export type Size = {
  readonly width: number;
  readonly height: number;
};

export type Rect = Point & Size;

/** Where an annotation lies on screen, in pixels from the top left corner of the surface that it is made on. */
export type AnnotationSelection =
  { readonly kind: "point"; readonly point: Point } | { readonly kind: "region"; readonly rect: Rect };

/** A drag that is narrower or lower than this was meant as a press. */
const MIN_REGION_PX = 8;

/** The marker's place: of a region its top right corner. */
export function selectionAnchor(selection: AnnotationSelection): Point {
  if (selection.kind === "point") return selection.point;
  const { x, y, width } = selection.rect;
  return { x: x + width, y };
}

export function clampPoint({ x, y }: Point, { width, height }: Size): Point {
  return { x: clamp(x, 0, width), y: clamp(y, 0, height) };
}

/** The rectangle between two opposite corners. */
export function rectBetween(from: Point, to: Point): Rect {
  return {
    x: Math.min(from.x, to.x),
    y: Math.min(from.y, to.y),
    width: Math.abs(to.x - from.x),
    height: Math.abs(to.y - from.y),
  };
}

/** What a drag marks. */
export function selectionOfDrag(from: Point, to: Point): AnnotationSelection {
  const rect = rectBetween(from, to);
  if (rect.width < MIN_REGION_PX || rect.height < MIN_REGION_PX) return { kind: "point", point: from };
  return { kind: "region", rect };
}

const BOX_WIDTH_PX = 380;
/** As high as the comment box grows. */
const BOX_HEIGHT_PX = 112;
const EDGE_PX = 8;
/** Between a marked spot and its comment box. */
const GAP_PX = 28;

export interface BoxPlace {
  readonly left: number;
  readonly top: number;
  readonly width: number;
}

/** Where the comment box opens: beside the spot, within the surface. */
export function commentBoxPlace(selection: AnnotationSelection, surface: Size): BoxPlace {
  const width = Math.min(BOX_WIDTH_PX, Math.max(1, surface.width - 2 * EDGE_PX));
  const lowestTop = Math.max(EDGE_PX, surface.height - BOX_HEIGHT_PX - EDGE_PX);
  const rightmostLeft = Math.max(EDGE_PX, surface.width - width - EDGE_PX);
  if (selection.kind === "point") {
    const { x, y } = selection.point;
    return {
      left: clamp(x + GAP_PX, EDGE_PX, rightmostLeft),
      top: clamp(y + GAP_PX, EDGE_PX, lowestTop),
      width,
    };
  }
  const { x, y, height } = selection.rect;
  const below = y + height + GAP_PX;
  const above = y - BOX_HEIGHT_PX - GAP_PX;
  const besides = above >= EDGE_PX ? above : lowestTop;
  return { left: clamp(x, EDGE_PX, rightmostLeft), top: below <= lowestTop ? below : besides, width };
}

/** A spot on a surface of one size, on the same surface at another size. */
export function scalePointToPage({ x, y }: Point, from: Size, to: Size): Point {
  return { x: x * (to.width / from.width), y: y * (to.height / from.height) };
}

export function scaleRectToPage(rect: Rect, from: Size, to: Size): Rect {
  return {
    ...scalePointToPage(rect, from, to),
    width: rect.width * (to.width / from.width),
    height: rect.height * (to.height / from.height),
  };
}
