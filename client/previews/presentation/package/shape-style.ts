/*
 * Resolves a shape's references to its theme into a fill, a line colour and a font. A reference
 * holds an index into one of the theme's lists and may bring a colour, which stands in for the
 * shape's colour while the theme's entry is read. Whatever isn't found stays undefined, so that
 * callers can go on to what the shape inherits.
 */
import { attributeOf, childOf, numberOf } from "@/client/previews/package/package-xml";
import { readColor, withShapeColor } from "./colors/read-color";
import { fillOf, readLineColor } from "./fills";
import type { PartContext } from "./slide-context";
import type { SlideFill } from "./slide-model";
import type { PresentationTheme } from "./theme";

/** Fills from here on are the theme's backgrounds. */
const FIRST_BACKGROUND = 1001;

export interface ShapeStyle {
  readonly fill?: SlideFill;
  readonly lineColor?: string;
  readonly fontColor?: string;
  readonly fontFamily?: string;
}

/** What a shape takes from the theme by reference. */
export function readShapeStyle(shape: Element, context: PartContext): ShapeStyle {
  const style = childOf(shape, "style");
  if (!style) return {};
  const font = childOf(style, "fontRef");
  return {
    fill: readFillReference(childOf(style, "fillRef"), context),
    lineColor: readLineReference(childOf(style, "lnRef"), context),
    fontColor: readColor(font, context.colorScheme),
    fontFamily: themeFontFamily(attributeOf(font, "idx"), context.theme),
  };
}

/** A fill of the theme, in the colour that the reference brings. */
export function readFillReference(
  reference: Element | undefined,
  context: PartContext,
): SlideFill | undefined {
  // Indexes count from 1: 1 is fills[0] and 1001 is backgroundFills[0]. Neither 0, which a missing
  // reference also gives, nor 1000 stands for a fill.
  const index = numberOf(reference, "idx", 0);
  const { fills, backgroundFills, relationships } = context.theme;
  const isBackground = index >= FIRST_BACKGROUND;
  if (index < 1 || index === FIRST_BACKGROUND - 1) return undefined;
  const color = readColor(reference, context.colorScheme);
  const element = isBackground ? backgroundFills[index - FIRST_BACKGROUND] : fills[index - 1];
  // An index past the end of the list still leaves the reference's own colour to fill with.
  if (!element) return color ? { type: "solid", color } : undefined;
  // The theme's relationships replace those of the part, since a picture in a theme's fill is
  // named by an id of the theme.
  return fillOf(element, {
    ...context,
    relationships,
    colorScheme: withShapeColor(context.colorScheme, color),
  });
}

function readLineReference(reference: Element | undefined, context: PartContext): string | undefined {
  const index = numberOf(reference, "idx", 0);
  if (index < 1) return undefined;
  const color = readColor(reference, context.colorScheme);
  const line = context.theme.lines[index - 1];
  // The theme's line is read with the reference's colour in place. Without such a line the colour
  // itself will do.
  return line ? readLineColor(line, withShapeColor(context.colorScheme, color)) : color;
}

function themeFontFamily(kind: string | undefined, theme: PresentationTheme): string | undefined {
  if (kind === "major") return theme.majorFontFamily;
  return kind === "minor" ? theme.minorFontFamily : undefined;
}
