/*
 * Draws a table cell by cell, each with its fill, border and wrapped text. drawTable turns column
 * widths and row heights into lists of edges that fill the table's box exactly, and a cell's
 * rectangle is read from the edges at its start and after its span. Between cells it pauses and
 * looks for cancellation, so a large table doesn't hold up the page.
 */
import type { SlideTable, TableCell } from "../package/slide-model";
import { type Drawing, type Rect, toRect } from "./drawing";
import { smallPrintFont } from "./small-print";
import { cutWord, fillLines, wordsAndBlanks } from "./text-lines";

const BORDER_COLOR = "#c3c7cd";
const TEXT_COLOR = "#111827";
const MIN_TEXT_PX = 7;
const MAX_TEXT_PX = 14;
/** Of the cell's height. */
const TEXT_SHARE = 0.4;
const MIN_PADDING_PX = 3;
/** Both of the text's size. */
const PADDING = 0.4;
const LINE_HEIGHT = 1.2;

export async function drawTable(
  { context, scale, pause, isCancelled }: Drawing,
  table: SlideTable,
): Promise<void> {
  const rect = toRect(table.bounds, scale);
  // A row may have more cells than there are known widths; the larger number counts, so that no
  // cell falls outside the grid.
  const columnCount = table.rows.reduce(
    (count, { cells }) => Math.max(count, cells.length),
    table.columnWidths.length,
  );
  if (columnCount === 0) return;
  const xs = edges(table.columnWidths, columnCount, rect.x, rect.width);
  const heights = table.rows.map(({ height }) => height);
  const ys = edges(heights, heights.length, rect.y, rect.height);
  // A span that reaches past the table ends at its last edge: with three columns there are four
  // edges, and index 7 becomes 3.
  const edgeAt = (all: readonly number[], index: number) => all[Math.min(index, all.length - 1)] ?? 0;

  context.save();
  context.strokeStyle = BORDER_COLOR;
  context.lineWidth = 1;
  for (const [row, { cells }] of table.rows.entries()) {
    for (const [column, cell] of cells.entries()) {
      // Only the drawing is skipped. The cell still counts in the column index, so those after it
      // stay in their columns.
      if (cell.merged) continue;
      // Other work can run during the pause, which is why cancellation is checked right after it.
      await pause();
      if (isCancelled()) return;
      const [x, y] = [edgeAt(xs, column), edgeAt(ys, row)];
      // A span of 0 counts as 1, or the cell would have no width.
      const width = edgeAt(xs, column + Math.max(cell.gridSpan, 1)) - x;
      const height = edgeAt(ys, row + Math.max(cell.rowSpan, 1)) - y;
      drawCell(context, cell, { x, y, width, height });
    }
  }
  context.restore();
}

/** Where each of `count` columns or rows begins, and the last ends, when together they take the whole length. */
function edges(sizes: readonly number[], count: number, start: number, length: number): number[] {
  const known = sizes.map((size) => Math.max(size, 0));
  const sum = known.reduce((total, size) => total + size, 0);
  // One without a size is as large as the others are on average.
  const usual = sum > 0 ? sum / known.length : 1;
  // Widths of 100 and 200 for three columns make the third 150. Spread over 900 pixels from 0, the
  // edges are 0, 200, 600 and 900. Without a positive size all get equal parts.
  const all = Array.from({ length: count }, (_, index) => (sum > 0 ? (known[index] ?? usual) : usual));
  const total = all.reduce((running, size) => running + size, 0);
  let edge = start;
  return [start, ...all.map((size) => (edge += (size / total) * length))];
}

function drawCell(context: CanvasRenderingContext2D, cell: TableCell, { x, y, width, height }: Rect): void {
  if (cell.fill) {
    context.fillStyle = cell.fill;
    context.fillRect(x, y, width, height);
  }
  context.strokeRect(x, y, width, height);
  if (!cell.text) return;

  // A cell 25 pixels high gets 10 pixel text; from 35 pixels on it stays at 14, and below 17.5 at
  // 7.
  const size = Math.max(Math.min(TEXT_SHARE * height, MAX_TEXT_PX), MIN_TEXT_PX);
  const padding = Math.max(PADDING * size, MIN_PADDING_PX);
  context.font = smallPrintFont(size, cell.isBold ? 600 : 400);
  context.fillStyle = cell.textColor ?? TEXT_COLOR;
  context.textBaseline = "middle";
  context.textAlign = cell.alignment;
  const textX = {
    left: x + padding,
    center: x + width / 2,
    right: x + width - padding,
  }[cell.alignment];

  // Line breaks in the text are kept and each line is wrapped by itself. The width stays at least
  // 1 even where the padding fills the cell.
  const lines = cell.text
    .split("\n")
    .flatMap((line) => wrap(context, line, Math.max(width - 2 * padding, 1)));
  const lineHeight = LINE_HEIGHT * size;
  // The middle of the first line. Three lines of 12 pixels put it 12 above the cell's middle, so
  // that the second sits on it.
  const centred = y + height / 2 - ((lines.length - 1) * lineHeight) / 2;
  // A text too long for its cell begins at its top: further up it would cover the row above.
  let lineY = Math.max(centred, Math.min(y + lineHeight / 2, y + height / 2));
  for (const line of lines) {
    // A line is left out once its middle lies below the cell.
    if (lineY > y + height) return;
    context.fillText(line, textX, lineY);
    lineY += lineHeight;
  }
}

function wrap(context: CanvasRenderingContext2D, line: string, width: number): string[] {
  // Measures with the context's current font, so drawCell has to set the font before it wraps.
  const measure = (text: string) => context.measureText(text).width;
  // Only words wider than the whole line are cut; blanks stay pieces of their own and are joined
  // back in.
  const pieces = wordsAndBlanks(line)
    .flatMap((text) => (text.trim() && measure(text) > width ? cutWord(text, width, measure) : [text]))
    .map((text) => ({ text, width: measure(text) }));
  return fillLines(pieces, width).map((filled) => filled.map(({ text }) => text).join(""));
}
