/*
 * Reads a line element into two end points, a colour, a width, a dash pattern and the marks at its
 * ends. The position comes from the transform, the looks from the line properties, and what these
 * leave out gets a default. An element without a transform, or whose line is explicitly unfilled,
 * yields nothing.
 */
import { attributeOf, childOf, descendantOf, numberOf } from "@/client/previews/package/package-xml";
import { hasNoFill, readLineColor } from "../fills";
import type { PartContext } from "../slide-context";
import type { LineEnd, SlideConnector } from "../slide-model";
import { flagOf } from "../units";

const DEFAULT_COLOR = "#333333";
/** Three quarters of a point. */
const DEFAULT_WIDTH = 9525;

/**
 * Lengths of stroke and gap in turn: "dashDot" is 4 drawn, 3 left out, 1 drawn, 3 left out. A name
 * that isn't listed gives an empty pattern.
 */
const DASHES: Readonly<Record<string, readonly number[]>> = {
  dot: [1, 3],
  sysDot: [1, 1],
  dash: [4, 3],
  sysDash: [3, 1],
  lgDash: [8, 3],
  dashDot: [4, 3, 1, 3],
  sysDashDot: [3, 1, 1, 1],
  lgDashDot: [8, 3, 1, 3],
  lgDashDotDot: [8, 3, 1, 3, 1, 3],
  sysDashDotDot: [3, 1, 1, 1, 1, 1],
};

/**
 * The type admits undefined so that a missing attribute can be looked up directly.
 */
const LINE_ENDS: ReadonlySet<string | undefined> = new Set<LineEnd>([
  "arrow",
  "triangle",
  "stealth",
  "diamond",
  "oval",
]);

/** The straight line between the two ends, whichever way the connector takes in the file. */
export function readConnector(shape: Element, { colorScheme }: PartContext): SlideConnector | undefined {
  const properties = childOf(shape, "spPr");
  const transform = descendantOf(properties, "xfrm");
  const line = childOf(properties, "ln");
  if (!transform || hasNoFill(line)) return undefined;
  const offset = childOf(transform, "off");
  const extent = childOf(transform, "ext");
  const left = numberOf(offset, "x", 0);
  const top = numberOf(offset, "y", 0);
  const right = left + numberOf(extent, "cx", 0);
  const bottom = top + numberOf(extent, "cy", 0);
  // The extent holds sizes without direction, so the flips alone tell which corner is the start.
  // With offset 10, 20 and extent 100, 50, flipH makes the line run from 110, 20 to 10, 70.
  const [startX, endX] = flagOf(transform, "flipH") ? [right, left] : [left, right];
  const [startY, endY] = flagOf(transform, "flipV") ? [bottom, top] : [top, bottom];
  return {
    type: "connector",
    start: { x: startX, y: startY },
    end: { x: endX, y: endY },
    color: readLineColor(line, colorScheme) ?? DEFAULT_COLOR,
    width: numberOf(line, "w", DEFAULT_WIDTH),
    dash: DASHES[attributeOf(childOf(line, "prstDash"), "val") ?? ""] ?? [],
    headEnd: lineEndOf(childOf(line, "headEnd")),
    tailEnd: lineEndOf(childOf(line, "tailEnd")),
  };
}

/**
 * An absent element, an absent type and an unknown type all become "none".
 */
function lineEndOf(element: Element | undefined): LineEnd {
  const type = attributeOf(element, "type");
  return isLineEnd(type) ? type : "none";
}

function isLineEnd(type: string | undefined): type is LineEnd {
  return LINE_ENDS.has(type);
}
