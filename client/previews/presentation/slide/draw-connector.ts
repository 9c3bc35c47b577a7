/*
 * Draws a connector as a straight, possibly dashed line and then puts a mark on either end.
 * Positions and width are first scaled to CSS pixels. Each mark is drawn in a coordinate system of
 * its own, with the tip at the origin and the line behind it, so one set of corners serves every
 * direction.
 */
import type { LineEnd, SlideConnector, SlidePoint } from "../package/slide-model";
import type { Drawing } from "./drawing";

const MIN_END_LENGTH_PX = 9;

type Corners = readonly (readonly [x: number, y: number])[];

const ARROW: Corners = [
  [-1, -1],
  [0, 0],
  [-1, 1],
];
/** With the tip at 0, 0 and the line behind it: as fractions of the end's length and of half its width. */
const END_CORNERS: Readonly<Record<Exclude<LineEnd, "none" | "oval">, Corners>> = {
  arrow: ARROW,
  triangle: ARROW,
  stealth: [
    [0, 0],
    [-1, -1],
    [-0.6, 0],
    [-1, 1],
  ],
  diamond: [
    [0, 0],
    [-0.5, -1],
    [-1, 0],
    [-0.5, 1],
  ],
};

/** A straight line with what stands at its ends. */
export function drawConnector({ context, scale }: Drawing, connector: SlideConnector): void {
  const width = Math.max(connector.width * scale, 1);
  const start = { x: connector.start.x * scale, y: connector.start.y * scale };
  const end = { x: connector.end.x * scale, y: connector.end.y * scale };
  context.save();
  context.strokeStyle = connector.color;
  context.fillStyle = connector.color;
  context.lineWidth = width;
  // Dash lengths are multiples of the line's width: 4 and 3 on a 2 pixel line become 8 and 6
  // pixels.
  context.setLineDash(connector.dash.map((length) => length * width));
  context.beginPath();
  context.moveTo(start.x, start.y);
  context.lineTo(end.x, end.y);
  context.stroke();
  // An open arrow is stroked as well and would otherwise come out dashed.
  context.setLineDash([]);
  drawEnd(context, connector.headEnd, start, end, width);
  // Tip and origin change places, so that this end points the other way.
  drawEnd(context, connector.tailEnd, end, start, width);
  context.restore();
}

function drawEnd(
  context: CanvasRenderingContext2D,
  kind: LineEnd,
  tip: SlidePoint,
  from: SlidePoint,
  lineWidth: number,
): void {
  if (kind === "none") return;
  // Thin lines keep a visible end: 1 pixel gives 9 instead of 4, while 3 pixels give 12.
  const length = Math.max(4 * lineWidth, MIN_END_LENGTH_PX);
  const halfWidth = length / 2;
  context.save();
  context.translate(tip.x, tip.y);
  context.rotate(Math.atan2(tip.y - from.y, tip.x - from.x));
  context.beginPath();
  // The circle lies half a length back, so its rim touches the tip. For the other kinds the first
  // lineTo on the empty path merely sets the starting point.
  if (kind === "oval") context.arc(-halfWidth, 0, halfWidth, 0, 2 * Math.PI);
  else for (const [x, y] of END_CORNERS[kind]) context.lineTo(x * length, y * halfWidth);
  // Arrow and triangle share their corners: stroked they stay open, filled they close.
  if (kind === "arrow") context.stroke();
  else context.fill();
  context.restore();
}
