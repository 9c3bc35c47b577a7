/*
 * Works out how text looks at each list level when its runs and paragraphs don't say.
 * readTextLevels gathers the sources once and returns a function that settles a level when it is
 * first asked for. Most properties are sought in the shape's own text and list, then in the
 * placeholder it inherits from, then in the shape's style and the master's text styles, and last
 * in a default. The small readers return undefined for what isn't stated, which is what lets the
 * search go on; paragraphs.ts uses them for single runs and paragraphs too.
 */
import { attributeOf, childOf, descendantOf, numberOf } from "@/client/previews/package/package-xml";
import { readColor } from "../colors/read-color";
import { isEdgeType, isTitleType } from "../placeholder-type";
import type { ShapeStyle } from "../shape-style";
import type { PartContext } from "../slide-context";
import type { TextAlignment } from "../slide-model";
import type { PresentationTheme } from "../theme";
import { EMU_PER_POINT, emuOfHundredths, flagOf, fractionOf } from "../units";
import { type Bullet, readBullet } from "./bullets";

/** What text has that says nothing else of itself. */
export interface TextFormatting {
  readonly textColor: string;
  /**
   * In EMU, with the scale for fitting already in it.
   */
  readonly fontSize: number;
  readonly isBold: boolean;
  readonly alignment: TextAlignment;
  readonly fontFamily: string;
  readonly lineSpacing?: number;
  readonly spaceBeforeEmu: number;
  readonly spaceAfterEmu: number;
  /**
   * A bullet of type "none" is an answer and ends the search. Undefined means that no source says
   * anything.
   */
  readonly bullet?: Bullet;
}

/** By how far a paragraph is moved in: lists have smaller letters and other bullets further in. */
export type TextLevels = (level: number) => TextFormatting;

const DEFAULT_TEXT_COLOR = "#1f2937";
const TITLE_POINTS = 38;
const SUBTITLE_POINTS = 24;
/** Text whose size nobody states grows with its box. */
const AUTOMATIC_POINTS = { smallest: 14, largest: 26, ofFullHeight: 120 };
/** A lower title is a line above something else. */
const TALL_TITLE = 0.05;

interface TextSurroundings {
  readonly type: string | undefined;
  readonly style: ShapeStyle;
  readonly inherited?: TextLevels;
  /**
   * In EMU, like the deck's height that it is compared with.
   */
  readonly boxHeight: number;
  readonly fontScale?: number;
  /** The text stands for what is written later, and is formatted as that will be. */
  readonly isSample?: boolean;
}

export function readTextLevels(
  shape: Element,
  context: PartContext,
  { type, style, inherited, boxHeight, fontScale = 1, isSample = false }: TextSurroundings,
): TextLevels {
  const body = childOf(shape, "txBody");
  // Else a first bold word would make all words bold that say nothing of it.
  const sample = isSample ? body : undefined;
  const sampleRun = descendantOf(sample, "rPr");
  // The sample's formatting goes for all levels alike, as it is looked up once and not by level.
  const sampleParagraph = descendantOf(sample, "pPr");
  const sampleSpacing = descendantOf(sample, "lnSpc");
  const ownStyles = childOf(body, "lstStyle");
  const styles = childOf(context.textStyles, textStyleOf(type));
  // A box of 18% of the slide's height gives 0.18 * 120 = 21.6 points. One of 55% would give 66
  // and is held at 26.
  const automaticSize = automaticPoints(boxHeight / context.deckSize.height) * EMU_PER_POINT;
  const isLowTitle = isTitleType(type) && boxHeight < context.deckSize.height * TALL_TITLE;

  const readLevel = (level: number): TextFormatting => {
    const listed = levelOf(ownStyles, level);
    // In order of rank: the sample run, if there is one, goes before the shape's own list.
    const runs = [sampleRun, childOf(listed, "defRPr")];
    const base = levelOf(styles, level);
    const baseRun = childOf(base, "defRPr");
    // Asks the parent for the same level. A layout's levels ask the master's in this way, so the
    // chain is followed one step at a time.
    const start = inherited?.(level);

    const ownSize = firstOf(runs, readFontSize);
    const statedSize = ownSize ?? start?.fontSize ?? readFontSize(baseRun);
    let fontSize = statedSize ?? defaultSize(type, isLowTitle, automaticSize);
    // A size meant for a full title would overflow so low a box. Below 5% of the height the
    // automatic size is 14 points, so an inherited 44 becomes 14, while a size that the shape
    // states itself is kept.
    if (isLowTitle && ownSize === undefined) fontSize = Math.min(fontSize, automaticSize);
    // Comes after the size is settled and before spaces are read, since a space in percent is a
    // share of the scaled size. Placeholder definitions are read without a scale, so an inherited
    // size isn't scaled twice.
    fontSize *= fontScale;

    const spaceOf = (name: string) =>
      readSpace(childOf(listed, name), fontSize) ?? readSpace(childOf(base, name), fontSize);
    return {
      fontSize,
      textColor:
        firstOf(runs, (run) => readTextColor(run, context)) ??
        start?.textColor ??
        style.fontColor ??
        readTextColor(baseRun, context) ??
        DEFAULT_TEXT_COLOR,
      isBold: firstOf(runs, (run) => flagOf(run, "b")) ?? start?.isBold ?? flagOf(baseRun, "b") ?? false,
      alignment:
        firstOf([sampleParagraph, listed], readAlignment) ??
        start?.alignment ??
        readAlignment(base) ??
        "left",
      fontFamily:
        firstOf(runs, (run) => readFontFamily(run, context.theme)) ??
        start?.fontFamily ??
        style.fontFamily ??
        readFontFamily(baseRun, context.theme) ??
        (isTitleType(type) ? context.theme.majorFontFamily : context.theme.minorFontFamily),
      lineSpacing:
        readLineSpacing(sampleSpacing) ??
        readLineSpacing(childOf(listed, "lnSpc")) ??
        start?.lineSpacing ??
        readLineSpacing(childOf(base, "lnSpc")),
      spaceBeforeEmu: spaceOf("spcBef") ?? start?.spaceBeforeEmu ?? 0,
      spaceAfterEmu: spaceOf("spcAft") ?? start?.spaceAfterEmu ?? 0,
      bullet: readBullet(listed) ?? start?.bullet ?? readBullet(base),
    };
  };

  // A text may have any number of paragraphs.
  const levels: TextFormatting[] = [];
  return (level) => {
    // Each level is read once and its result shared by all paragraphs at that level.
    levels[level] ??= readLevel(level);
    return levels[level];
  };
}

export function readFontSize(run: Element | undefined): number | undefined {
  // Sizes are in hundredths of a point: 1800 is 18 points. A missing size and one of 0 or less
  // both count as not stated.
  const size = numberOf(run, "sz", 0);
  return size > 0 ? emuOfHundredths(size) : undefined;
}

export function readTextColor(run: Element | undefined, context: PartContext): string | undefined {
  return readColor(childOf(run, "solidFill"), context.colorScheme);
}

export function readFontFamily(run: Element | undefined, theme: PresentationTheme): string | undefined {
  const family = attributeOf(childOf(run, "latin"), "typeface");
  // Names such as "+mj-lt" and "+mn-lt" point to the theme's heading and body fonts. An empty name
  // counts as none.
  if (family?.startsWith("+mj")) return theme.majorFontFamily;
  return family?.startsWith("+mn") ? theme.minorFontFamily : family || undefined;
}

export function readAlignment(paragraph: Element | undefined): TextAlignment | undefined {
  const alignment = attributeOf(paragraph, "algn");
  if (alignment === "ctr") return "center";
  if (alignment === "r") return "right";
  // Any other stated value, such as "just", is drawn as left and still overrides what is
  // inherited.
  return alignment === undefined ? undefined : "left";
}

/** As a multiple of the line's height. */
export function readLineSpacing(spacing: Element | undefined): number | undefined {
  return fractionOf(childOf(spacing, "spcPct"), "val");
}

/** The room before or after a paragraph, or an exact line height. */
export function readSpace(spacing: Element | undefined, fontSize: number): number | undefined {
  const points = numberOf(childOf(spacing, "spcPts"), "val");
  // Points go before percent, and 0 points is a stated space that overrides an inherited one.
  if (points !== undefined) return emuOfHundredths(points);
  const fraction = fractionOf(childOf(spacing, "spcPct"), "val");
  return fraction === undefined ? undefined : fraction * fontSize;
}

function firstOf<Value>(
  elements: readonly (Element | undefined)[],
  read: (element: Element | undefined) => Value | undefined,
): Value | undefined {
  for (const element of elements) {
    const value = read(element);
    // Compares with undefined so that false counts: a run that turns bold off must end the search.
    if (value !== undefined) return value;
  }
  return undefined;
}

/** A list that says nothing of a level has it look like the first. */
function levelOf(styles: Element | undefined, level: number): Element | undefined {
  // Levels count from 0 but the names from 1, so level 2 is looked up as "lvl3pPr".
  return childOf(styles, `lvl${level + 1}pPr`) ?? childOf(styles, "lvl1pPr");
}

function textStyleOf(type: string | undefined): string {
  if (isTitleType(type)) return "titleStyle";
  // Text outside a placeholder has no type and goes with dates, footers and slide numbers.
  // Subtitles and contents use the body's style.
  return type === undefined || isEdgeType(type) ? "otherStyle" : "bodyStyle";
}

function automaticPoints(heightFraction: number): number {
  const { smallest, largest, ofFullHeight } = AUTOMATIC_POINTS;
  return Math.min(Math.max(heightFraction * ofFullHeight, smallest), largest);
}

function defaultSize(type: string | undefined, isLowTitle: boolean, automaticSize: number): number {
  // A low title passes both checks and gets the automatic size.
  if (isTitleType(type) && !isLowTitle) return TITLE_POINTS * EMU_PER_POINT;
  return type === "subTitle" ? SUBTITLE_POINTS * EMU_PER_POINT : automaticSize;
}
