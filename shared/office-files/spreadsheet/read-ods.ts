/*
 * Turns the bytes of an ODS package into a workbook for display. One iterator over the elements of
 * content.xml is shared by readOdsWorkbook, which takes the styles and the start of each table,
 * and readOdsTable, which takes that table's columns and rows and hands back the element it
 * stopped at. Fill colours gather in a map as styles go by, so a cell finds only colours of styles
 * that stand before it. Repeat counts go into the totals in full, while copies are made only up to
 * the limits.
 */
import {
  attribute,
  childElement,
  childElements,
  numericAttribute,
  type XmlElement,
  xmlElements,
} from "@/shared/office-files/read-xml";
import { unpackPackage } from "@/shared/office-files/unpack-package";
import { buildCell, buildSheet, buildWorkbook, type CellMap } from "./build-workbook";
import {
  MAX_COLUMNS,
  MAX_SHEETS,
  MAX_WORKBOOK_ROWS,
  type SpreadsheetCell,
  type SpreadsheetSheet,
  type SpreadsheetWorkbook,
  type WorkbookLimits,
} from "./spreadsheet-workbook";

const CONTENT_PATH = "content.xml";
/** A file may ask for any number of them. */
const MAX_REPEATED_BLANKS = 1_000;

/** Reads an ODS spreadsheet. Throws when it can't be read. */
export async function readOdsWorkbook(
  bytes: Uint8Array,
  { maxSheets = MAX_SHEETS, maxRows = MAX_WORKBOOK_ROWS, maxColumns = MAX_COLUMNS }: WorkbookLimits = {},
): Promise<SpreadsheetWorkbook> {
  const content = (await unpackPackage(bytes, (path) => path === CONTENT_PATH)).get(CONTENT_PATH);
  if (!content) throw new Error("The spreadsheet has no content");
  const text = new TextDecoder().decode(content);
  // With or without a prefix. Where there is such an element, only tables directly inside it count
  // as sheets; without one, each table does.
  const hasSpreadsheet = /<(?:[\w.-]+:)?spreadsheet[\s/>]/.test(text);
  let sheetCount = 0;
  const elements = xmlElements(text, (name, parent) => {
    if (name === "style") return "whole";
    if (name === "table" && (!hasSpreadsheet || parent === "spreadsheet")) {
      // Goes on counting past the limit, as the total is reported too: with a limit of 2, a third
      // table raises this to 3 but isn't yielded.
      sheetCount += 1;
      return sheetCount <= maxSheets ? "opening" : undefined;
    }
    // Rows of tables past the limit must stay out, or they would be added to the last kept table.
    // Rows are taken whatever their parent, so those in header groups come too.
    const isInKeptTable = sheetCount > 0 && sheetCount <= maxSheets;
    return isInKeptTable && (name === "table-column" || name === "table-row") ? "whole" : undefined;
  });

  const fillColors = new Map<string, string>();
  const sheets: SpreadsheetSheet[] = [];
  // Advanced by hand, because readOdsTable draws on the same iterator. Calling next() after a
  // table would lose the element it gives back.
  let element = elements.next().value;
  while (element) {
    if (element.name === "table") {
      const name = attribute(element, "name") || `Sheet ${sheets.length + 1}`;
      const { sheet, next } = readOdsTable(elements, { name, fillColors, maxRows, maxColumns });
      sheets.push(sheet);
      element = next;
    } else {
      readFillColor(element, fillColors);
      element = elements.next().value;
    }
  }
  return buildWorkbook(sheets, sheetCount);
}

function readFillColor(style: XmlElement, fillColors: Map<string, string>): void {
  const properties = childElement(style, "table-cell-properties");
  const color = properties && attribute(properties, "background-color");
  const name = attribute(style, "name");
  if (name && color && /^#[\da-f]{6}$/i.test(color)) fillColors.set(name, color.toLowerCase());
}

interface OdsTableOptions {
  readonly name: string;
  /** By the names of the cells' styles. */
  readonly fillColors: ReadonlyMap<string, string>;
  readonly maxRows: number;
  readonly maxColumns: number;
}

/** Reads the rows of one table. Gives the element after them too, with which the next one begins. */
export function readOdsTable(
  elements: Iterator<XmlElement, unknown>,
  { name, fillColors, maxRows, maxColumns }: OdsTableOptions,
): { sheet: SpreadsheetSheet; next: XmlElement | undefined } {
  const rows: { number: number; cells: CellMap }[] = [];
  // Index 0 is column 1.
  const columnStyles: (string | undefined)[] = [];
  let rowNumber = 1;
  let rowCount = 0;
  let columnCount = 0;
  let nonEmptyRowCount = 0;
  let step = elements.next();
  // Ends at the next table, at a style or at the end of the text. The element that ends it has
  // already left the iterator and so must be returned.
  for (; !step.done && step.value.name.startsWith("table-"); step = elements.next()) {
    const element = step.value;
    if (element.name === "table-column") {
      const count = Math.min(
        repeatCount(element, "number-columns-repeated"),
        maxColumns - columnStyles.length,
      );
      for (let index = 0; index < count; index += 1) {
        columnStyles.push(attribute(element, "default-cell-style-name"));
      }
      continue;
    }
    const repeats = repeatCount(element, "number-rows-repeated");
    const { cells, width } = readRow(element, { columnStyles, fillColors, maxColumns });
    // Whoever colours a column to the sheet's end leaves a row of colours that goes on for a million rows.
    const isLookOnly = repeats > maxRows && [...cells.values()].every(({ value }) => value === "");
    // Skipped rows still move rowNumber on. With maxRows 4, blank coloured rows repeated 5 times
    // are dropped and those repeated 4 times kept; rows with text stay however often they repeat.
    if (cells.size > 0 && !isLookOnly) {
      nonEmptyRowCount += repeats;
      rowCount = rowNumber + repeats - 1;
      // Drops to 0 once maxRows rows are kept. The copies share one map of cells, so it must not
      // be changed later.
      const copies = Math.min(repeats, maxRows - rows.length);
      for (let copy = 0; copy < copies; copy += 1) rows.push({ number: rowNumber + copy, cells });
    }
    columnCount = Math.max(columnCount, width);
    rowNumber += repeats;
  }
  const sheet = buildSheet({ name, rows, rowCount, columnCount, nonEmptyRowCount }, maxColumns);
  return { sheet, next: step.done ? undefined : step.value };
}

interface RowOptions {
  readonly columnStyles: readonly (string | undefined)[];
  readonly fillColors: ReadonlyMap<string, string>;
  readonly maxColumns: number;
}

/** A row's cells up to the limit, and how far it reaches: empty cells at its end don't count. */
function readRow(row: XmlElement, { columnStyles, fillColors, maxColumns }: RowOptions) {
  const cells = new Map<number, SpreadsheetCell>();
  let column = 1;
  let width = 0;
  for (const element of row.nodes) {
    // Covered cells hold the places a merged cell spreads over. Skipping them would move later
    // cells to the left.
    if (typeof element === "string" || !/^(covered-)?table-cell$/.test(element.name)) continue;
    const repeats = repeatCount(element, "number-columns-repeated");
    const text = element.name === "table-cell" ? cellText(element) : "";
    // A cell's own style wins. A blank cell doesn't take the column's default, so a coloured
    // column doesn't fill its blank cells.
    const style = attribute(element, "style-name") ?? (text === "" ? undefined : columnStyles[column - 1]);
    const cell = buildCell(text, fillColors.get(style ?? ""));
    // Colours may go on to the sheet's last column, as in rows.
    if (cell && (cell.value !== "" || repeats <= maxColumns)) {
      // Not cut to the limit: a cell at column 3 repeated 100 times reaches 3 + 100 - 1 = 102, but
      // with a limit of 50 only columns 3 to 50 are stored.
      width = column + repeats - 1;
      for (let index = column; index <= Math.min(width, maxColumns); index += 1) cells.set(index, cell);
    }
    column += repeats;
  }
  return { cells, width };
}

/** The text as the cell displays it; comments on it stand beside it. */
function cellText(cell: XmlElement): string {
  const paragraphs = childElements(cell, "p").map(paragraphText);
  if (paragraphs.length > 0) return paragraphs.join("\n");
  const values = ["string-value", "date-value", "time-value", "boolean-value", "value"];
  // Without paragraphs, the first of these attributes that exists is shown as written.
  return values.map((name) => attribute(cell, name)).find((value) => value !== undefined) ?? "";
}

function paragraphText(paragraph: XmlElement): string {
  return paragraph.nodes
    .map((node) => {
      // White space in the XML shrinks to one blank; further blanks, tabs and breaks have elements
      // of their own.
      if (typeof node === "string") return node.replace(/\s+/g, " ");
      if (node.name === "s") return " ".repeat(Math.min(repeatCount(node, "c"), MAX_REPEATED_BLANKS));
      if (node.name === "tab") return "\t";
      if (node.name === "line-break") return "\n";
      return node.name === "annotation" ? "" : paragraphText(node);
    })
    .join("");
}

function repeatCount(element: XmlElement, name: string): number {
  // A missing count is 1, 0 becomes 1 and 2.7 becomes 2, so row and column numbers move forward
  // with each element.
  return Math.max(Math.floor(numericAttribute(element, name) ?? 1), 1);
}
