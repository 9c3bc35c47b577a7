/*
 * Turns the paragraphs of a shape's text into the model that is drawn. For each paragraph the
 * level is found first, then the formatting that TextLevels gives for it, and then the spans,
 * which fall back on that formatting wherever a run is silent. One bullet counter and one
 * allowance of letters run through the whole text, so paragraphs must be read in their order.
 */
import { attributeOf, childOf, childrenOf, numberOf } from "@/client/previews/package/package-xml";
import type { SlideContext } from "../slide-context";
import type { SlideParagraph, TextSpan } from "../slide-model";
import { flagOf, fractionOf } from "../units";
import { createBulletCounter, readBullet } from "./bullets";
import type { TextFit } from "./text-frame";
import {
  readAlignment,
  readFontFamily,
  readFontSize,
  readLineSpacing,
  readSpace,
  readTextColor,
  type TextFormatting,
  type TextLevels,
} from "./text-levels";

/** Lists go no further in. */
const LAST_LEVEL = 8;

/** More than a slide shows in its smallest letters. To lay out all the text of a book takes half a minute. */
const LONGEST_TEXT = 20_000;

/** A shape's text. What its paragraphs and words don't say of themselves they have from their level. */
export function readParagraphs(
  shape: Element,
  levels: TextLevels,
  fit: TextFit,
  context: SlideContext,
): SlideParagraph[] {
  // One counter for each shape: numbering begins anew in the next one.
  const bulletOf = createBulletCounter();
  const paragraphs: SlideParagraph[] = [];
  let room = LONGEST_TEXT;
  for (const paragraph of childrenOf(childOf(shape, "txBody"), "p")) {
    if (room <= 0) break;
    const properties = childOf(paragraph, "pPr");
    // Keeps odd levels within the range: 2.7 becomes 2, -1 becomes 0 and 12 becomes 8.
    const level = Math.min(Math.max(Math.trunc(numberOf(properties, "lvl", 0)), 0), LAST_LEVEL);
    const defaults = levels(level);
    const spans = readSpans(paragraph, defaults, fit, context, room);
    // The sum starts at 1, so an empty paragraph takes up room too and endless empty ones come to
    // an end.
    room -= spans.reduce((sum, { text }) => sum + text.length, 1);
    const spacing = childOf(properties, "lnSpc");
    // Spacing in points is an exact height, spacing in percent a multiple. With a multiple of 0.9
    // and a reduction of 0.2, lineSpacing is 0.9 * 0.8 = 0.72.
    const isExact = childOf(spacing, "spcPts") !== undefined;
    paragraphs.push({
      spans,
      level,
      // An empty line has no bullet and isn't counted.
      bullet: spans.length > 0 ? bulletOf(readBullet(properties) ?? defaults.bullet, level) : undefined,
      alignment: readAlignment(properties) ?? defaults.alignment,
      lineSpacing: (readLineSpacing(spacing) ?? defaults.lineSpacing ?? 1) * (1 - fit.lineReduction),
      lineHeightEmu: isExact ? readSpace(spacing, defaults.fontSize) : undefined,
      spaceBeforeEmu: readSpace(childOf(properties, "spcBef"), defaults.fontSize) ?? defaults.spaceBeforeEmu,
      spaceAfterEmu: readSpace(childOf(properties, "spcAft"), defaults.fontSize) ?? defaults.spaceAfterEmu,
    });
  }
  return paragraphs;
}

function readSpans(
  paragraph: Element,
  defaults: TextFormatting,
  { fontScale }: TextFit,
  context: SlideContext,
  longest: number,
): TextSpan[] {
  const spans: TextSpan[] = [];
  let room = longest;
  for (const part of childrenOf(paragraph)) {
    // Cuts the text that crosses the limit. Once no room is left, each further part is empty and
    // is skipped below.
    const text = textOf(part, context.slideNumber).slice(0, room);
    if (!text) continue;
    room -= text.length;
    const run = childOf(part, "rPr");
    // A size of the run's own is scaled here. The level's size is used as it is, because
    // readTextLevels has already multiplied it by the scale it was given.
    const size = readFontSize(run);
    spans.push({
      text,
      bold: flagOf(run, "b") ?? defaults.isBold,
      italic: flagOf(run, "i") ?? false,
      underline: (attributeOf(run, "u") ?? "none") !== "none",
      strike: strikeOf(attributeOf(run, "strike")),
      color: readTextColor(run, context) ?? defaults.textColor,
      fontSize: size === undefined ? defaults.fontSize : size * fontScale,
      baseline: fractionOf(run, "baseline", 0),
      fontFamily: readFontFamily(run, context.theme) ?? defaults.fontFamily,
    });
  }
  return spans;
}

function textOf(part: Element, slideNumber: number): string {
  if (part.localName === "br") return "\n";
  // The number is worked out anew, since the text stored in the field may be that of another
  // slide.
  if (part.localName === "fld" && attributeOf(part, "type") === "slidenum") return String(slideNumber);
  return part.localName === "r" || part.localName === "fld" ? (childOf(part, "t")?.textContent ?? "") : "";
}

function strikeOf(strike: string | undefined): TextSpan["strike"] {
  if (strike === "dblStrike") return "double";
  return strike === "sngStrike" ? "single" : "none";
}
