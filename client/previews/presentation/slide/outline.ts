/*
 * Builds the path that a shape is filled along, in the coordinates of its box. Custom commands win
 * over the preset's name. Among presets, ellipses come first, then those with straight corners,
 * then the rounded ones, and a name that matches none of these ends as a plain rectangle.
 */
import type { CustomGeometry, SlideShape } from "../package/slide-model";
import type { Rect } from "./drawing";
import { presetVertices } from "./preset-vertices";

const ROUNDED = new Set(["roundRect", "round2SameRect", "snip1Rect"]);
/** Of the shorter side. */
const CORNER_RADIUS = 0.08;

/** The line around a shape in its box. */
export function outlineOf({ customGeometry, geometry }: SlideShape, rect: Rect): Path2D {
  if (customGeometry) return customOutline(customGeometry, rect);
  const path = new Path2D();
  const { x, y, width, height } = rect;
  if (geometry === "ellipse" || geometry === "circle") {
    path.ellipse(x + width / 2, y + height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI);
    return path;
  }
  const vertices = presetVertices(geometry, rect);
  if (vertices) {
    // On an empty path lineTo acts as moveTo, so the first corner needs no case of its own.
    for (const vertex of vertices) path.lineTo(vertex.x, vertex.y);
    path.closePath();
  } else if (ROUNDED.has(geometry)) {
    // A box of 200 by 100 gets corners with a radius of 8.
    path.roundRect(x, y, width, height, CORNER_RADIUS * Math.min(width, height));
  } else {
    path.rect(x, y, width, height);
  }
  return path;
}

function customOutline({ commands }: CustomGeometry, rect: Rect): Path2D {
  const path = new Path2D();
  const toX = (fraction: number) => rect.x + fraction * rect.width;
  const toY = (fraction: number) => rect.y + fraction * rect.height;
  // A Path2D doesn't tell its current point, and an arc is placed by it, so it is tracked here.
  let [x, y] = [rect.x, rect.y];
  for (const command of commands) {
    if (command.type === "close") {
      path.closePath();
      continue;
    }
    if (command.type === "arc") {
      const { startAngle, sweepAngle } = command;
      // ellipse throws for a negative radius.
      const radiusX = Math.max(command.radiusX * rect.width, 0);
      const radiusY = Math.max(command.radiusY * rect.height, 0);
      const endAngle = startAngle + sweepAngle;
      // An arc names no middle, so it is worked back from the current point. From (100, 50) with
      // radii 20 and 10 and a start angle of 0, the middle is (80, 50), and a sweep of a quarter
      // turn ends at (80, 60).
      const middleX = x - radiusX * Math.cos(startAngle);
      const middleY = y - radiusY * Math.sin(startAngle);
      path.ellipse(middleX, middleY, radiusX, radiusY, 0, startAngle, endAngle, sweepAngle < 0);
      [x, y] = [middleX + radiusX * Math.cos(endAngle), middleY + radiusY * Math.sin(endAngle)];
      continue;
    }
    [x, y] = [toX(command.x), toY(command.y)];
    if (command.type === "cubic") {
      path.bezierCurveTo(toX(command.x1), toY(command.y1), toX(command.x2), toY(command.y2), x, y);
    } else if (command.type === "quad") {
      path.quadraticCurveTo(toX(command.x1), toY(command.y1), x, y);
    } else if (command.type === "move") {
      path.moveTo(x, y);
    } else {
      path.lineTo(x, y);
    }
  }
  return path;
}
