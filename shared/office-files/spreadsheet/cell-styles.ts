/*
 * Turns the style and theme parts of a spreadsheet into a list of number formats and background
 * colours. Theme colours are read first, since fills may refer to them by position; each cell
 * style then picks its format by id and its fill by position. Missing parts or unreadable colours
 * give undefined instead of an error.
 */
import {
  attribute,
  childElement,
  childElements,
  numericAttribute,
  type XmlElement,
} from "@/shared/office-files/read-xml";
import { builtInFormat } from "./number-format";

/** What a cell's style says of its look here. */
export interface CellStyle {
  readonly numberFormat?: string | undefined;
  readonly backgroundColor?: string | undefined;
}

/** The order in which cells number the theme's colours. */
const THEME_SLOTS = "lt1 dk1 lt2 dk2 accent1 accent2 accent3 accent4 accent5 accent6 hlink folHlink".split(
  " ",
);

/** The colours that older programs name by number, from 8 on; 0 to 7 are the same as 8 to 15. */
const PALETTE = `
  000000 ffffff ff0000 00ff00 0000ff ffff00 ff00ff 00ffff 800000 008000 000080 808000 800080 008080
  c0c0c0 808080 9999ff 993366 ffffcc ccffff 660066 ff8080 0066cc ccccff 000080 ff00ff ffff00 00ffff
  800080 800000 008080 0000ff 00ccff ccffff ccffcc ffff99 99ccff ff99cc cc99ff ffcc99 3366ff 33cccc
  99cc00 ffcc00 ff9900 ff6600 666699 969696 003366 339966 003300 333300 993300 993366 333399 333333`
  .trim()
  .split(/\s+/);
/**
 * Index 10 becomes 2 and so gives ff0000, just as index 2 does; from 64 on there is no entry and
 * no colour.
 */
const REPEATED_COLORS = 8;

/** The styles that cells name by their position. */
export function readCellStyles(styles: XmlElement | undefined, theme: XmlElement | undefined): CellStyle[] {
  const themeColors = readThemeColors(theme);
  const formats = new Map(
    childElements(childElement(styles, "numFmts"), "numFmt").map((format) => [
      numericAttribute(format, "numFmtId"),
      attribute(format, "formatCode"),
    ]),
  );
  // Fills without a colour stay in the list as undefined, because dropping them would shift the
  // positions that `fillId` counts.
  const fills = childElements(childElement(styles, "fills"), "fill").map((fill) =>
    readFill(fill, themeColors),
  );
  return childElements(childElement(styles, "cellXfs"), "xf").map((style) => {
    // A format that the file defines wins over the built-in one of the same id.
    const formatId = numericAttribute(style, "numFmtId") ?? 0;
    return {
      numberFormat: formats.get(formatId) ?? builtInFormat(formatId),
      backgroundColor: fills[numericAttribute(style, "fillId") ?? 0],
    };
  });
}

function readThemeColors(theme: XmlElement | undefined): (string | undefined)[] {
  const scheme = childElement(childElement(theme, "themeElements"), "clrScheme");
  // Missing colours keep their slot, so that theme 4 is still accent1.
  return THEME_SLOTS.map((slot) => {
    const color = childElement(scheme, slot);
    const [fixed, system] = [childElement(color, "srgbClr"), childElement(color, "sysClr")];
    return hexColor((fixed && attribute(fixed, "val")) ?? (system && attribute(system, "lastClr")));
  });
}

function readFill(fill: XmlElement, themeColors: readonly (string | undefined)[]): string | undefined {
  const pattern = childElement(fill, "patternFill");
  const color = childElement(pattern, "fgColor");
  // Other patterns mix two colours, which one background can't show; a solid one shows its
  // `fgColor`.
  if (!pattern || !color || attribute(pattern, "patternType") !== "solid") return undefined;
  const [theme, indexed] = [numericAttribute(color, "theme"), numericAttribute(color, "indexed")];
  // The first source that yields a colour wins: `rgb`, then theme, then palette.
  const base =
    hexColor(attribute(color, "rgb")) ??
    (theme === undefined ? undefined : themeColors[theme]) ??
    (indexed === undefined ? undefined : paletteColor(indexed));
  return base && tinted(base, numericAttribute(color, "tint") ?? 0);
}

function paletteColor(index: number): string | undefined {
  return hexColor(PALETTE[index < REPEATED_COLORS ? index : index - REPEATED_COLORS]);
}

/** Colours may carry their opacity in front, which cells ignore. */
function hexColor(text: string | undefined): string | undefined {
  // "FFFFCC00" gives "#ffcc00"; text of another length or with other characters gives undefined.
  const [, digits] = /^(?:[\da-f]{2})?([\da-f]{6})$/i.exec(text ?? "") ?? [];
  return digits && `#${digits.toLowerCase()}`;
}

/** Towards white by a positive share, towards black by a negative one. */
function tinted(color: string, tint: number): string {
  if (tint === 0) return color;
  const share = Math.min(Math.abs(tint), 1);
  const end = tint > 0 ? 255 : 0;
  // Each channel moves on its own: 80 is 128, which a tint of 0.5 takes to 191.5, rounded to 192
  // or c0, and -0.5 to 64 or 40. Padding keeps small values at two digits.
  return color.replace(/[\da-f]{2}/g, (digits) => {
    const channel = Number.parseInt(digits, 16);
    return Math.round(channel + (end - channel) * share)
      .toString(16)
      .padStart(2, "0");
  });
}
