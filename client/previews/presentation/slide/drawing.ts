import type { SlideBounds, SlidePoint } from "../package/slide-model";

/** Where a slide is being drawn. The context takes CSS pixels. */
export interface Drawing {
  readonly context: CanvasRenderingContext2D;
  /** CSS pixels for one EMU. */
  readonly scale: number;
  /** The canvas's own pixels for a CSS pixel: shadows and filters count in those. */
  readonly ratio: number;
  readonly isCancelled: () => boolean;
}

/** A box in CSS pixels. */
export interface Rect extends SlidePoint {
  readonly width: number;
  readonly height: number;
}

export function toRect({ x, y, width, height }: SlideBounds, scale: number): Rect {
  return {
    x: x * scale,
    y: y * scale,
    width: Math.max(width * scale, 0),
    height: Math.max(height * scale, 0),
  };
}

/** Larger ones take more memory than they show: they are drawn coarser. */
const MAX_SHEET_SIDE = 4096;

/** A drawing of its own over the rectangle, which then is laid into the slide's. */
export function sheetOver(rect: Rect, drawing: Drawing): Drawing | undefined {
  const longest = Math.max(rect.width, rect.height);
  if (!(Math.min(rect.width, rect.height) > 0 && longest < Number.POSITIVE_INFINITY)) return undefined;
  const ratio = Math.min(drawing.ratio, MAX_SHEET_SIDE / longest);
  const canvas = document.createElement("canvas");
  canvas.width = Math.max(Math.round(rect.width * ratio), 1);
  canvas.height = Math.max(Math.round(rect.height * ratio), 1);
  const context = canvas.getContext("2d");
  if (!context) return undefined;
  context.imageSmoothingQuality = "high";
  context.scale(canvas.width / rect.width, canvas.height / rect.height);
  context.translate(-rect.x, -rect.y);
  return { ...drawing, context, ratio };
}
