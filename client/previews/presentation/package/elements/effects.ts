/*
 * Reads the effect list of a shape's properties into shadows, glow, soft edge and reflection, each
 * undefined when the list lacks it. Shadows and glow also need a colour that can be resolved
 * through the scheme; without one they are dropped.
 */
import { childOf, numberOf } from "@/client/previews/package/package-xml";
import { type ColorScheme, readColor } from "../colors/read-color";
import type { SlideGlow, SlideReflection, SlideShadow, SlideShape } from "../slide-model";
import { fractionOf, radiansOf } from "../units";

/** A fainter reflection could not be seen. */
const FAINTEST_REFLECTION = 0.05;

type Effects = Pick<SlideShape, "shadow" | "innerShadow" | "glow" | "softEdge" | "reflection">;

export function readEffects(properties: Element | undefined, scheme: ColorScheme): Effects {
  const effects = childOf(properties, "effectLst");
  // An absent element stays undefined, while one without a radius gives 0.
  const softEdge = childOf(effects, "softEdge");
  return {
    shadow: readShadow(childOf(effects, "outerShdw"), scheme),
    innerShadow: readShadow(childOf(effects, "innerShdw"), scheme),
    glow: readGlow(childOf(effects, "glow"), scheme),
    softEdge: softEdge && numberOf(softEdge, "rad", 0),
    reflection: readReflection(childOf(effects, "reflection")),
  };
}

function readShadow(element: Element | undefined, scheme: ColorScheme): SlideShadow | undefined {
  const color = readColor(element, scheme);
  if (!color) return undefined;
  const distance = numberOf(element, "dist", 0);
  // The file holds distance and direction, the result an offset along each axis: a quarter turn
  // gives x 0 and y the full distance.
  const direction = radiansOf(numberOf(element, "dir", 0));
  return {
    color,
    blur: numberOf(element, "blurRad", 0),
    offsetX: distance * Math.cos(direction),
    offsetY: distance * Math.sin(direction),
  };
}

function readGlow(element: Element | undefined, scheme: ColorScheme): SlideGlow | undefined {
  const color = readColor(element, scheme);
  return color ? { color, blur: numberOf(element, "rad", 0) } : undefined;
}

function readReflection(element: Element | undefined): SlideReflection | undefined {
  if (!element) return undefined;
  // A missing start alpha counts as 0.5. Values are held between 0.05 and 1, so even an alpha of 0
  // leaves a faint reflection.
  return { alpha: Math.min(Math.max(fractionOf(element, "stA", 0.5), FAINTEST_REFLECTION), 1) };
}
