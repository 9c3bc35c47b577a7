/*
 * Builds a shape from its own properties, its style and the placeholder definition it inherits
 * from, in that order of precedence for fill and stroke. The text is read in steps that depend on
 * each other: the fit and the box height shape the text levels, and these shape the paragraphs.
 */
import { attributeOf, childOf } from "@/client/previews/package/package-xml";
import { hasNoFill, readFill, readLineColor } from "../fills";
import { placeholderTypeOf } from "../placeholder-type";
import { defaultPlaceholderBox, findDefinition } from "../placeholders";
import { readBox, readRotation } from "../shape-box";
import { readShapeStyle } from "../shape-style";
import type { SlideContext } from "../slide-context";
import type { SlideShape } from "../slide-model";
import { readParagraphs } from "../text/paragraphs";
import { readTextFit, readTextFrame } from "../text/text-frame";
import { readTextLevels } from "../text/text-levels";
import { readCustomGeometry } from "./custom-geometry";
import { readEffects } from "./effects";

/** A shape with its text, or nothing where there would be nothing to see. */
export function readShape(shape: Element, context: SlideContext): SlideShape | undefined {
  const definition = findDefinition(shape, context.placeholderDefinitions);
  const type = placeholderTypeOf(shape);
  const properties = childOf(shape, "spPr");
  // A placeholder often has no box of its own and takes the inherited one, or else the default for
  // its type.
  const bounds = readBox(properties) ?? definition?.bounds ?? defaultPlaceholderBox(type, context.deckSize);
  if (!bounds) return undefined;

  const style = readShapeStyle(shape, context);
  const line = childOf(properties, "ln");
  // An explicit "no fill" must stop the search. Falling through to the style or the definition
  // would paint a shape that is meant to be empty.
  const fill =
    readFill(properties, context) ?? (hasNoFill(properties) ? undefined : (style.fill ?? definition?.fill));
  // The same rule for the outline: a line that says it has no fill inherits no colour.
  const stroke =
    readLineColor(line, context.colorScheme) ??
    (hasNoFill(line) ? undefined : (style.lineColor ?? definition?.stroke));

  const fit = readTextFit(shape);
  // The box height comes from the bounds settled above, so inherited and default boxes count here
  // too.
  const levels = readTextLevels(shape, context, {
    type,
    style,
    inherited: definition?.textFormatting,
    boxHeight: bounds.height,
    fontScale: fit.fontScale,
  });
  const paragraphs = readParagraphs(shape, levels, fit, context);
  // Paragraphs without spans don't count as content, so an empty placeholder disappears. Effects
  // alone don't keep a shape either.
  if (!fill && !stroke && paragraphs.every(({ spans }) => spans.length === 0)) return undefined;

  return {
    type: "shape",
    bounds,
    geometry: attributeOf(childOf(properties, "prstGeom"), "prst") ?? definition?.geometry ?? "rect",
    customGeometry: readCustomGeometry(properties),
    rotation: readRotation(properties),
    fill,
    stroke,
    ...readEffects(properties, context.colorScheme),
    paragraphs,
    ...readTextFrame(shape, definition?.textFrame),
  };
}
