import { childOf, childrenOf, descendantOf, numberOf } from "@/client/previews/package/package-xml";
import { readLineColor } from "../fills";
import type { PartContext, SlideContext } from "../slide-context";
import type { SlideBounds, SlideTable, TableCell, TableRow } from "../slide-model";
import { readAlignment, readTextColor } from "../text/text-levels";
import { emuOfHundredths, flagOf } from "../units";

/** Where a cell says nothing else: its letters in hundredths of a point, the rest in EMU. */
const FONT_SIZE = 1800;
const [SIDE_MARGIN, UPPER_MARGIN] = [91_440, 45_720];
/** Both of the letters' size. Few texts are set as narrow as this: no row grows that was high enough. */
const LETTER_WIDTH = 0.4;
const LINE_HEIGHT = 1.2;

/** More would be narrower than a letter. */
const MAX_COLUMNS = 200;
/** A cell as large as the slide shows less. */
const LONGEST_TEXT = 5_000;

export async function readTable(
  table: Element,
  bounds: SlideBounds,
  context: SlideContext,
): Promise<SlideTable> {
  const columnWidths = childrenOf(childOf(table, "tblGrid"), "gridCol")
    .slice(0, MAX_COLUMNS)
    .map((column) => numberOf(column, "w", 0));
  const rowElements = childrenOf(table, "tr");
  const rows: TableRow[] = [];
  for (const [index, row] of rowElements.entries()) {
    await context.pause();
    const elements = childrenOf(row, "tc").slice(0, MAX_COLUMNS);
    const columns = Math.max(columnWidths.length, elements.length);
    const cells = elements.map((cell, column) =>
      readCell(cell, columns - column, rowElements.length - index, context),
    );
    const heights = cells.map((cell, column) =>
      textHeight(cell, elements[column], columnWidths.slice(column, column + cell.gridSpan)),
    );
    rows.push({ height: Math.max(numberOf(row, "h", 0), ...heights), cells });
  }
  const height = rows.reduce((sum, row) => sum + row.height, 0);
  return {
    type: "table",
    bounds: { ...bounds, height: Math.max(bounds.height, height) },
    columnWidths,
    rows,
  };
}

/** Rows grow with their texts, and many writers leave it to that: their heights are too low, or 0. */
function textHeight(
  { text, merged, rowSpan }: TableCell,
  cell: Element | undefined,
  columnWidths: readonly number[],
): number {
  if (merged || rowSpan > 1) return 0;
  const letters = descendantOf(cell, "rPr") ?? descendantOf(cell, "endParaRPr");
  const size = emuOfHundredths(numberOf(letters, "sz", FONT_SIZE));
  const room = columnWidths.reduce((sum, width) => sum + width, 0) - 2 * SIDE_MARGIN;
  const properties = childOf(cell, "tcPr");
  const margins = ["marT", "marB"].reduce((sum, name) => sum + numberOf(properties, name, UPPER_MARGIN), 0);
  const lineLength = room > 0 ? Math.max(room / (LETTER_WIDTH * size), 1) : Number.POSITIVE_INFINITY;
  const lines = text
    .split("\n")
    .reduce((sum, line) => sum + Math.max(Math.ceil(line.length / lineLength), 1), 0);
  return lines * LINE_HEIGHT * size + margins;
}

/** A cell reaches no further than the table, whatever it says. */
function readCell(cell: Element, columnsLeft: number, rowsLeft: number, context: PartContext): TableCell {
  const body = childOf(cell, "txBody");
  const run = descendantOf(body, "rPr");
  return {
    text: childrenOf(body, "p").map(textOf).join("\n").slice(0, LONGEST_TEXT),
    fill: readLineColor(childOf(cell, "tcPr"), context.colorScheme),
    textColor: readTextColor(run, context),
    isBold: flagOf(run, "b") ?? false,
    alignment: readAlignment(descendantOf(body, "pPr")) ?? "left",
    gridSpan: spanOf(cell, "gridSpan", columnsLeft),
    rowSpan: spanOf(cell, "rowSpan", rowsLeft),
    merged: (flagOf(cell, "hMerge") || flagOf(cell, "vMerge")) ?? false,
  };
}

function textOf(paragraph: Element): string {
  return childrenOf(paragraph)
    .map((part) => (part.localName === "br" ? "\n" : (childOf(part, "t")?.textContent ?? "")))
    .join("");
}

function spanOf(cell: Element, name: string, most: number): number {
  return Math.min(Math.max(Math.trunc(numberOf(cell, name, 1)), 1), most);
}
