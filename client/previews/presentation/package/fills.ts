import { attributeOf, childOf, childrenOf, numberOf } from "@/client/previews/package/package-xml";
import { type ColorScheme, readColor } from "./colors/read-color";
import { readImage, readSourceRect } from "./image-part";
import type { PartContext } from "./slide-context";
import type { GradientFill, ImageFill, PatternFill, SlideFill } from "./slide-model";
import { degreesOf, fractionOf } from "./units";

const DOWNWARDS_DEGREES = 90;
/** Any number of shapes may refer to one gradient of the theme. */
const MAX_STOPS = 100;

/** The fill that stands in an element, such as a shape's properties. */
export function readFill(holder: Element | undefined, context: PartContext): SlideFill | undefined {
  for (const element of childrenOf(holder)) {
    const fill = fillOf(element, context);
    if (fill) return fill;
  }
  return undefined;
}

/** Whether an element says that it has no fill, which keeps others' fills away from it. */
export function hasNoFill(holder: Element | undefined): boolean {
  return childOf(holder, "noFill") !== undefined;
}

/** The colour of a line. One that changes along its way has its first. */
export function readLineColor(line: Element | undefined, scheme: ColorScheme): string | undefined {
  const solid = readColor(childOf(line, "solidFill"), scheme);
  return solid ?? readGradient(childOf(line, "gradFill"), scheme)?.stops[0]?.color;
}

/** A fill from its own element. */
export function fillOf(element: Element, context: PartContext): SlideFill | undefined {
  switch (element.localName) {
    case "solidFill": {
      const color = readColor(element, context.colorScheme);
      return color ? { type: "solid", color } : undefined;
    }
    case "gradFill":
      return readGradient(element, context.colorScheme);
    case "blipFill":
      return readImageFill(element, context);
    case "pattFill":
      return readPattern(element, context.colorScheme);
    default:
      return undefined;
  }
}

function readGradient(element: Element | undefined, scheme: ColorScheme): GradientFill | undefined {
  const stops = childrenOf(childOf(element, "gsLst"), "gs")
    .slice(0, MAX_STOPS)
    .flatMap((stop) => {
      const color = readColor(stop, scheme);
      return color ? [{ position: fractionOf(stop, "pos", 0), color }] : [];
    });
  if (stops.length === 0) return undefined;
  stops.sort((one, other) => one.position - other.position);
  const line = childOf(element, "lin");
  return {
    type: "gradient",
    kind: childOf(element, "path") ? "radial" : "linear",
    angle: line ? degreesOf(numberOf(line, "ang", 0)) : DOWNWARDS_DEGREES,
    stops,
  };
}

function readImageFill(element: Element, context: PartContext): ImageFill | undefined {
  const blob = readImage(element, context);
  if (!blob) return undefined;
  const tile = childOf(element, "tile");
  return {
    type: "image",
    blob,
    sourceRect: readSourceRect(element),
    tileScale: tile && { x: fractionOf(tile, "sx", 1), y: fractionOf(tile, "sy", 1) },
  };
}

function readPattern(element: Element, scheme: ColorScheme): PatternFill {
  return {
    type: "pattern",
    preset: attributeOf(element, "prst") ?? "",
    foreground: readColor(childOf(element, "fgClr"), scheme) ?? "#000000",
    background: readColor(childOf(element, "bgClr"), scheme) ?? "#ffffff",
  };
}
