/*
 * Lays out and draws the text of a shape. drawText has all paragraphs laid out first, since their
 * summed height decides where the first one begins, then draws them downwards by paragraph, line
 * and token. Layout and drawing build their fonts with the same fontOf, so the measured widths fit
 * the letters drawn.
 */
import type { SlideShape, TextSpan } from "../package/slide-model";
import type { Drawing, Rect } from "./drawing";
import { type LaidOutLine, type LaidOutParagraph, layOutParagraph, type TextToken } from "./paragraph-layout";
import { widthOf } from "./text-lines";

/** Where the letters stand in a line, from its top. */
const BASELINE = 0.8;
/** Of raised and lowered text. */
const SMALL_SIZE = 0.7;
/** All of the letters' size. */
const UNDERLINE_DEPTH = 0.12;
const STRIKE_HEIGHT = 0.3;
const STRIKE_DISTANCE = 0.12;
const LINE_THICKNESS = 0.05;

/** The text of a shape in its box. What doesn't fit runs over the edge. */
export function drawText(drawing: Drawing, shape: SlideShape, rect: Rect): void {
  const { context, scale } = drawing;
  const { insets, verticalAnchor } = shape;
  const left = rect.x + insets.left * scale;
  const right = rect.x + rect.width - insets.right * scale;
  const top = rect.y + insets.top * scale;
  const room = Math.max(rect.height - (insets.top + insets.bottom) * scale, 0);
  const box = {
    width: Math.max(right - left, 1),
    defaultSize: (shape.paragraphs[0]?.spans[0]?.fontSize ?? 0) * scale,
    scale,
    measure: (text: string, span: TextSpan, size: number) => {
      // Measuring changes the context's font, so each bullet and token sets its own again before
      // it is drawn.
      context.font = fontOf(span, size);
      return context.measureText(text).width;
    },
  };
  const paragraphs = shape.paragraphs.map((paragraph) => layOutParagraph(paragraph, box));
  // Negative when the text is higher than its box. With 100 pixels of room and 140 of text,
  // centred text begins 20 above the top and bottom-anchored text 40 above.
  const free = room - paragraphs.reduce((sum, { height }) => sum + height, 0);

  context.textAlign = "left";
  context.textBaseline = "alphabetic";
  let y = top + { top: 0, center: free / 2, bottom: free }[verticalAnchor];
  for (const paragraph of paragraphs) {
    drawParagraph(context, paragraph, { rect, left, right, y });
    y += paragraph.height;
  }
}

interface Place {
  readonly rect: Rect;
  readonly left: number;
  readonly right: number;
  readonly y: number;
}

function drawParagraph(
  context: CanvasRenderingContext2D,
  { paragraph, lines, indent, spaceBefore }: LaidOutParagraph,
  { rect, left, right, y: top }: Place,
): void {
  const start = left + indent;
  let y = top + spaceBefore;
  const [first] = lines;
  // Only the first line gets the bullet, and a paragraph without lines gets none.
  if (first && paragraph.bullet) drawBullet(context, paragraph.bullet, first, start, y);
  for (const { tokens, height } of lines) {
    const width = widthOf(tokens);
    // Centred lines use the middle of the whole shape, not of the room between the insets. The
    // indent moves only lines aligned to the left.
    let x = {
      left: start,
      center: rect.x + (rect.width - width) / 2,
      right: right - width,
    }[paragraph.alignment];
    for (const token of tokens) {
      // All tokens of a line share this baseline, whatever their own sizes.
      drawToken(context, token, x, y + height * BASELINE);
      x += token.width;
    }
    y += height;
  }
}

function drawBullet(
  context: CanvasRenderingContext2D,
  bullet: string,
  { tokens: [token], height }: LaidOutLine,
  end: number,
  y: number,
): void {
  // The bullet takes its font, size and colour from the first token, so a line without tokens has
  // none.
  if (!token) return;
  context.font = fontOf({ ...token.span, italic: false }, token.size);
  context.fillStyle = token.span.color;
  const text = `${bullet} `;
  // Ends at the start of the text and so stands to the left of it. The blank is measured too and
  // leaves the gap.
  context.fillText(text, end - context.measureText(text).width, y + height * BASELINE);
}

function drawToken(context: CanvasRenderingContext2D, token: TextToken, x: number, line: number): void {
  const { text, span, width } = token;
  // Raised or lowered letters are smaller, but their shift is a fraction of the full size. At 20
  // pixels, a baseline of 0.3 gives 14 pixel letters 6 pixels higher; a negative one lowers them.
  const size = span.baseline === 0 ? token.size : token.size * SMALL_SIZE;
  const y = line - span.baseline * token.size;
  context.font = fontOf(span, size);
  context.fillStyle = span.color;
  context.fillText(text, x, y);

  // Distances are multiples of the letters' size from their own baseline, positive downwards, so
  // lines follow raised text. They take the fill colour set for the letters.
  const drawLine = (distance: number) => {
    const thickness = Math.max(size * LINE_THICKNESS, 0.5);
    context.fillRect(x, y + distance * size - thickness / 2, width, thickness);
  };
  if (span.underline) drawLine(UNDERLINE_DEPTH);
  if (span.strike !== "none") drawLine(-STRIKE_HEIGHT);
  // The second line lies below the first: at 20 pixels they are 3.6 and 6 pixels above the
  // baseline.
  if (span.strike === "double") drawLine(STRIKE_DISTANCE - STRIKE_HEIGHT);
}

function fontOf({ italic, bold, fontFamily }: TextSpan, size: number): string {
  // The name goes between quotes, which these characters could break. Canvas ignores a font it
  // can't parse and would go on with the one before.
  const family = fontFamily.replace(/["\\\n]/g, "");
  return `${italic ? "italic" : "normal"} ${bold ? 700 : 400} ${size}px "${family}", sans-serif`;
}
