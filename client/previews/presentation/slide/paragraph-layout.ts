import type { SlideParagraph, TextSpan } from "../package/slide-model";
import { cutWord, fillLines, type TextPiece, wordsAndBlanks } from "./text-lines";

export interface TextToken extends TextPiece {
  readonly span: TextSpan;
  /** Of its font, in pixels. */
  readonly size: number;
}

export interface LaidOutLine {
  readonly tokens: readonly TextToken[];
  readonly height: number;
}

export interface LaidOutParagraph {
  readonly paragraph: SlideParagraph;
  /** Where its lines begin, from the left of the text's box. */
  readonly indent: number;
  /** An empty paragraph has none, but takes the height of one. */
  readonly lines: readonly LaidOutLine[];
  readonly spaceBefore: number;
  readonly height: number;
}

export interface TextBox {
  readonly width: number;
  /** The font size in pixels where no text says another. */
  readonly defaultSize: number;
  /** CSS pixels for one EMU. */
  readonly scale: number;
  readonly measure: (text: string, span: TextSpan, size: number) => number;
}

const INDENT_SHARE = 0.04;
const MIN_INDENT_PX = 12;
/** A font's own line height, as a multiple of its size. */
const FONT_LINE_HEIGHT = 1.2;

export function layOutParagraph(paragraph: SlideParagraph, box: TextBox): LaidOutParagraph {
  const { scale, defaultSize } = box;
  const indent = paragraph.level * Math.max(INDENT_SHARE * box.width, MIN_INDENT_PX);
  const lineWidth = Math.max(box.width - indent, 1);
  const heightOf = (size: number) =>
    paragraph.lineHeightEmu === undefined
      ? size * FONT_LINE_HEIGHT * paragraph.lineSpacing
      : paragraph.lineHeightEmu * scale;

  const tokens = paragraph.spans.flatMap((span) => tokensOf(span, lineWidth, box));
  const lines = tokens.length === 0 ? [] : fillLines(tokens, lineWidth);
  const laidOut = lines.map((line) => ({
    tokens: line,
    height: heightOf(
      line.reduce((largest, { size }) => Math.max(largest, size), 0) || Math.max(defaultSize, 1),
    ),
  }));
  const spaceBefore = paragraph.spaceBeforeEmu * scale;
  const spaceAfter = paragraph.spaceAfterEmu * scale;
  const textHeight =
    laidOut.length === 0 ? heightOf(defaultSize) : laidOut.reduce((sum, { height }) => sum + height, 0);
  return {
    paragraph,
    indent,
    lines: laidOut,
    spaceBefore,
    height: spaceBefore + textHeight + spaceAfter,
  };
}

function tokensOf(span: TextSpan, lineWidth: number, { scale, measure }: TextBox): TextToken[] {
  const size = span.fontSize * scale;
  const widthOf = (text: string) => measure(text, span, size);
  return wordsAndBlanks(span.text).flatMap((text) => {
    const token = { text, span, size, width: widthOf(text) };
    if (token.width <= lineWidth || !text.trim()) return [token];
    return cutWord(text, lineWidth, widthOf).map((part) => ({ ...token, text: part, width: widthOf(part) }));
  });
}
