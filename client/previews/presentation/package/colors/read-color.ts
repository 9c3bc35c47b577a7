import { attributeOf, childrenOf } from "@/client/previews/package/package-xml";
import { fractionOf } from "../units";
import { adjustColor } from "./adjust-color";
import { hexOfColorName } from "./color-names";

/** Colours by the names that a presentation gives them: "accent1", "tx1". */
export type ColorScheme = Pick<ReadonlyMap<string, string>, "get">;

/** What the colours of a theme's own fills and lines stand for: the colour of the shape that uses them. */
const SHAPE_COLOR = "phClr";

/** The colour that an element holds. */
export function readColor(holder: Element | undefined, scheme: ColorScheme): string | undefined {
  for (const element of childrenOf(holder)) {
    const base = baseColorOf(element, scheme);
    if (!base) continue;
    const adjustments = childrenOf(element).map((adjustment) => ({
      name: adjustment.localName,
      value: fractionOf(adjustment, "val", 0),
    }));
    return adjustColor(base, adjustments);
  }
  return undefined;
}

export function withShapeColor(scheme: ColorScheme, color: string | undefined): ColorScheme {
  return color ? { get: (name) => (name === SHAPE_COLOR ? color : scheme.get(name)) } : scheme;
}

function baseColorOf(element: Element, scheme: ColorScheme): string | undefined {
  const value = attributeOf(element, "val") ?? "";
  switch (element.localName) {
    case "srgbClr":
      return hexOf(value);
    case "schemeClr":
      return scheme.get(value);
    case "sysClr":
      return hexOf(attributeOf(element, "lastClr")) ?? (value === "window" ? "#ffffff" : "#000000");
    case "prstClr":
      return hexOfColorName(value);
    default:
      return undefined;
  }
}

function hexOf(digits = ""): string | undefined {
  return /^[\da-f]{6}$/i.test(digits) ? `#${digits.toLowerCase()}` : undefined;
}
