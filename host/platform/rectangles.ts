import type { Display } from "./platform";
import type { Point, Rectangle } from "./window";

export function contains(area: Rectangle, point: Point): boolean {
  const { x, y } = toPoint(area, point);
  return x === 0 && y === 0 && point.x < area.x + area.width && point.y < area.y + area.height;
}

/** The part that two rectangles share; without width or height when they don't touch. */
export function intersection(a: Rectangle, b: Rectangle): Rectangle {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const width = Math.max(0, Math.min(a.x + a.width, b.x + b.width) - x);
  const height = Math.max(0, Math.min(a.y + a.height, b.y + b.height) - y);
  return { x, y, width, height };
}

export function nearestDisplay(displays: readonly Display[], point: Point): Display | undefined {
  const distance = (display: Display) => {
    const { x, y } = toPoint(display.bounds, point);
    return x * x + y * y;
  };
  return [...displays].sort((a, b) => distance(a) - distance(b))[0];
}

/** How far a point lies outside an area, along each axis. */
function toPoint(area: Rectangle, point: Point): Point {
  return {
    x: Math.max(area.x - point.x, 0, point.x - area.x - area.width),
    y: Math.max(area.y - point.y, 0, point.y - area.y - area.height),
  };
}
