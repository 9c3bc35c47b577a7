/*
 * Turns the paths of a custom outline into one list of drawing commands. Coordinates and radii
 * become fractions of their path's own size, so the outline can be stretched to any box and paths
 * of different sizes fit together. A command that lacks a value it needs discards the whole
 * outline, while an element of an unknown kind is skipped.
 */
import { childOf, childrenOf, numberOf } from "@/client/previews/package/package-xml";
import type { CustomGeometry, PathCommand, SlidePoint } from "../slide-model";
import { radiansOf } from "../units";

/** An outline of more could not be told from one of as many, and would hold up every drawing. */
const MAX_COMMANDS = 10_000;

interface PathSize {
  readonly width: number;
  readonly height: number;
}

/** An outline of the shape's own. One that can't be read whole is left out. */
export function readCustomGeometry(properties: Element | undefined): CustomGeometry | undefined {
  const paths = childrenOf(childOf(childOf(properties, "custGeom"), "pathLst"), "path");
  const commands: PathCommand[] = [];
  for (const path of paths) {
    const size = { width: numberOf(path, "w", 0), height: numberOf(path, "h", 0) };
    // Coordinates are divided by these sizes, so zero or a missing size would give no usable
    // numbers.
    if (size.width <= 0 || size.height <= 0) return undefined;
    for (const element of childrenOf(path)) {
      // At the limit, what has been read so far is kept, unlike after an unreadable command.
      if (commands.length >= MAX_COMMANDS) return { commands };
      const command = readCommand(element, size);
      if (command === "unreadable") return undefined;
      if (command) commands.push(command);
    }
  }
  return commands.length > 0 ? { commands } : undefined;
}

/**
 * Undefined means an element to skip; "unreadable" makes the caller give up the outline.
 */
function readCommand(element: Element, size: PathSize): PathCommand | "unreadable" | undefined {
  // A point without x or y stays in the list as undefined, so the later ones keep their places and
  // the checks below notice the gap.
  const points = childrenOf(element, "pt").map((point) => readPoint(point, size));
  const [first, second, third] = points;
  switch (element.localName) {
    case "moveTo":
      return first ? { type: "move", ...first } : "unreadable";
    case "lnTo":
      return first ? { type: "line", ...first } : "unreadable";
    case "quadBezTo":
      // The first point is the control point; the spread one supplies x and y, where the curve
      // ends.
      return first && second ? { type: "quad", x1: first.x, y1: first.y, ...second } : "unreadable";
    case "cubicBezTo":
      return first && second && third
        ? { type: "cubic", x1: first.x, y1: first.y, x2: second.x, y2: second.y, ...third }
        : "unreadable";
    case "arcTo":
      return readArc(element, size);
    case "close":
      return { type: "close" };
    default:
      return undefined;
  }
}

/**
 * In a path 200 wide, an x of 50 becomes 0.25. No default is given, so a missing coordinate isn't
 * taken for 0.
 */
function readPoint(point: Element, { width, height }: PathSize): SlidePoint | undefined {
  const x = numberOf(point, "x");
  const y = numberOf(point, "y");
  return x === undefined || y === undefined ? undefined : { x: x / width, y: y / height };
}

function readArc(element: Element, { width, height }: PathSize): PathCommand | "unreadable" {
  const radiusX = numberOf(element, "wR");
  const radiusY = numberOf(element, "hR");
  const start = numberOf(element, "stAng");
  const sweep = numberOf(element, "swAng");
  if (radiusX === undefined || radiusY === undefined || start === undefined || sweep === undefined) {
    return "unreadable";
  }
  // Each radius is scaled by its own side, so a circle in a path that isn't square has two
  // different fractions.
  return {
    type: "arc",
    radiusX: radiusX / width,
    radiusY: radiusY / height,
    startAngle: radiansOf(start),
    sweepAngle: radiansOf(sweep),
  };
}
