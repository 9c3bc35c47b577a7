import type { SlideBounds, SlidePoint } from "../package/slide-model";

/** Where a slide is being drawn. The context takes CSS pixels. */
export interface Drawing {
  readonly context: CanvasRenderingContext2D;
  /** CSS pixels for one EMU. */
  readonly scale: number;
  /** The canvas's own pixels for a CSS pixel: shadows and filters count in those. */
  readonly ratio: number;
  readonly isCancelled: () => boolean;
  /** Awaited between two elements or cells, since there can be thousands. */
  readonly pause: () => Promise<void> | undefined;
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
