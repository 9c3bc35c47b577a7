export interface Point {
  readonly x: number;
  readonly y: number;
}

const SMALLEST_ZOOM = 0.25;
const LARGEST_ZOOM = 5;

export const ZOOM_IN = 1.25;
export const ZOOM_OUT = 0.8;

/** Finer than the buttons' steps: a wheel turns several at once. */
const WHEEL_IN = 1.15;
const WHEEL_OUT = 0.87;

export function zoomBy(zoom: number, factor: number): number {
  return Math.min(LARGEST_ZOOM, Math.max(SMALLEST_ZOOM, zoom * factor));
}

/** The zoom after the wheel was turned; up brings the picture closer. */
export function zoomByWheel(zoom: number, deltaY: number): number {
  return zoomBy(zoom, deltaY < 0 ? WHEEL_IN : WHEEL_OUT);
}
