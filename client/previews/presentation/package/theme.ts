/*
 * Turns the theme part of an unpacked presentation into the colours, font families and numbered
 * formats that shapes refer to. readTheme finds the part through the relationships of the
 * presentation part and hands its colour and font elements to two helpers. Both fall back to
 * defaults, so a theme with gaps still yields a base set of colours and two font families.
 */
import {
  attributeOf,
  childOf,
  childrenOf,
  descendantOf,
  parseXmlPart,
} from "@/client/previews/package/package-xml";
import {
  type PartRelationship,
  readPartRelationships,
  relatedPath,
} from "@/client/previews/package/part-relationships";
import type { PackageParts } from "@/shared/office-files/unpack-package";
import { readColor } from "./colors/read-color";
import { DEFAULT_ACCENT_COLORS } from "./default-colors";

export const PRESENTATION_PATH = "ppt/presentation.xml";

const DEFAULT_THEME_PATH = "ppt/theme/theme1.xml";
const DEFAULT_FONT_FAMILY = "Arial";

export interface PresentationTheme {
  readonly colorScheme: ReadonlyMap<string, string>;
  /** Of headings. */
  readonly majorFontFamily: string;
  /** Of all other text. */
  readonly minorFontFamily: string;
  /** Fills, backgrounds and lines that shapes refer to by their number. */
  readonly fills: readonly Element[];
  readonly backgroundFills: readonly Element[];
  readonly lines: readonly Element[];
  /** What those fills refer to. */
  readonly relationships: ReadonlyMap<string, PartRelationship>;
}

const DEFAULT_COLOR_SCHEME: ReadonlyMap<string, string> = new Map([
  ["dk1", "#000000"],
  ["lt1", "#ffffff"],
  ["dk2", "#44546a"],
  ["lt2", "#e7e6e6"],
  ...DEFAULT_ACCENT_COLORS.map((color, index) => [`accent${index + 1}`, color] as const),
  ["hlink", "#0563c1"],
  ["folHlink", "#954f72"],
]);

export function readTheme(zip: PackageParts): PresentationTheme {
  // The fixed path is used only where the relationships name no theme. The path found here also
  // leads to the theme's own relationships below, so both reads concern the same part.
  const path = relatedPath(readPartRelationships(zip, PRESENTATION_PATH), "/theme") ?? DEFAULT_THEME_PATH;
  const theme = parseXmlPart(zip, path);
  const formats = descendantOf(theme, "fmtScheme");
  return {
    colorScheme: readColorScheme(descendantOf(theme, "clrScheme")),
    majorFontFamily: readFontFamily(descendantOf(theme, "majorFont")),
    minorFontFamily: readFontFamily(descendantOf(theme, "minorFont")),
    fills: childrenOf(childOf(formats, "fillStyleLst")),
    backgroundFills: childrenOf(childOf(formats, "bgFillStyleLst")),
    lines: childrenOf(childOf(formats, "lnStyleLst")),
    relationships: readPartRelationships(zip, path),
  };
}

function readColorScheme(element: Element | undefined): ReadonlyMap<string, string> {
  // A copy, since the defaults are shared by all calls. Slots that the theme leaves out, or whose
  // colour can't be read, keep their default.
  const scheme = new Map(DEFAULT_COLOR_SCHEME);
  for (const slot of childrenOf(element)) {
    const color = readColor(slot, scheme);
    if (color) scheme.set(slot.localName, color);
  }
  return scheme;
}

function readFontFamily(font: Element | undefined): string {
  // An empty typeface falls back too, which `??` would let through.
  return attributeOf(childOf(font, "latin"), "typeface") || DEFAULT_FONT_FAMILY;
}
