/*
 * Reads an XLSX package into a workbook for display, unpacking it twice: first the workbook part
 * and its relationships, which tell where the rest lies, then only the sheets to be shown with the
 * strings, styles and theme they draw on. These shared parts are read once and handed to
 * readXlsxSheet for each sheet. It goes through the rows, and readCell turns each cell into
 * displayed text and a fill. What lies beyond the row and column limits is counted but not kept.
 */
import { relationshipsPathOf, resolvePartPath } from "@/shared/office-files/part-paths";
import {
  attribute,
  childElement,
  childElements,
  descendants,
  numericAttribute,
  parseXml,
  textWithin,
  type XmlElement,
  xmlElements,
} from "@/shared/office-files/read-xml";
import { type PackageParts, unpackPackage } from "@/shared/office-files/unpack-package";
import { buildCell, buildSheet, buildWorkbook, type CellMap } from "./build-workbook";
import { type CellStyle, readCellStyles } from "./cell-styles";
import { formatNumber } from "./number-format";
import {
  MAX_COLUMNS,
  MAX_SHEETS,
  MAX_WORKBOOK_ROWS,
  type SpreadsheetCell,
  type SpreadsheetSheet,
  type SpreadsheetWorkbook,
  type WorkbookLimits,
} from "./spreadsheet-workbook";

const WORKBOOK_PATH = "xl/workbook.xml";

interface XlsxRelationship {
  readonly id: string;
  readonly target: string;
  readonly type: string;
}

/** Reads an XLSX workbook. Throws when it can't be read. */
export async function readXlsxWorkbook(
  bytes: Uint8Array,
  { maxSheets = MAX_SHEETS, maxRows = MAX_WORKBOOK_ROWS, maxColumns = MAX_COLUMNS }: WorkbookLimits = {},
): Promise<SpreadsheetWorkbook> {
  const top = await unpackPackage(
    bytes,
    (path) => path === WORKBOOK_PATH || path === relationshipsPathOf(WORKBOOK_PATH),
  );
  const workbook = parseXml(partText(top, WORKBOOK_PATH));
  const relationships = readXlsxRelationships(top, WORKBOOK_PATH);
  const sheetElements = [...descendants(workbook, "sheet")];
  const tables = sheetElements.flatMap((element, index) => {
    // This id, not the sheetId, leads to the sheet's part. Without its relationship the part can't
    // be found, so the whole read stops.
    const relationship = relationships.get(attribute(element, "id") ?? "");
    if (!relationship) throw new Error("Spreadsheet sheet relationship is missing");
    // Some sheets are a single chart or a dialog.
    if (!relationship.type.endsWith("/worksheet")) return [];
    // The index counts charts and dialogs too: a nameless third sheet is "Sheet 3" even if the
    // second is a chart.
    return [{ name: attribute(element, "name") || `Sheet ${index + 1}`, path: relationship.target }];
  });
  // Cut only after charts and dialogs are gone, so they don't use up the limit. The total given to
  // buildWorkbook still includes them.
  const sheets = tables.slice(0, maxSheets);

  // Only the end of the type is compared, whatever namespace stands before it. The first match is
  // taken.
  const pathOf = (type: string) =>
    [...relationships.values()].find((part) => part.type.endsWith(type))?.target;
  const [stringsPath, stylesPath, themePath] = ["/sharedStrings", "/styles", "/theme"].map(pathOf);
  // Holds undefined for a kind of part the workbook doesn't name, which matches no path.
  const needed = new Set([stringsPath, stylesPath, themePath, ...sheets.map(({ path }) => path)]);
  const parts = await unpackPackage(bytes, (path) => needed.has(path));
  // Styles and theme may be absent and then give undefined, whereas a missing sheet makes partText
  // throw.
  const tree = (path: string | undefined) =>
    path && parts.has(path) ? parseXml(partText(parts, path)) : undefined;
  const properties = childElement(workbook, "workbookPr");
  const shared: SharedParts = {
    strings: stringsPath && parts.has(stringsPath) ? readSharedStrings(partText(parts, stringsPath)) : [],
    styles: readCellStyles(tree(stylesPath), tree(themePath)),
    startsIn1904: /^(1|true)$/.test((properties && attribute(properties, "date1904")) ?? ""),
  };
  return buildWorkbook(
    sheets.map(({ name, path }) =>
      readXlsxSheet(partText(parts, path), { name, shared, maxRows, maxColumns }),
    ),
    sheetElements.length,
  );
}

/** What a part refers to, by id. */
export function readXlsxRelationships(parts: PackageParts, partPath: string): Map<string, XlsxRelationship> {
  const path = relationshipsPathOf(partPath);
  // A part without relationships is no error here; readXlsxWorkbook throws once a sheet needs one.
  if (!parts.has(path)) return new Map();
  const elements = descendants(parseXml(partText(parts, path)), "Relationship");
  return new Map(
    [...elements].flatMap((element) => {
      const [id, target] = [attribute(element, "Id"), attribute(element, "Target")];
      if (!id || !target) return [];
      const type = attribute(element, "Type") ?? "";
      // Resolved against the referring part, so that the target can be looked up in the package:
      // "worksheets/s0.xml" becomes "xl/worksheets/s0.xml". Of entries with the same id the last
      // one stays.
      return [[id, { id, target: resolvePartPath(partPath, target), type }]];
    }),
  );
}

function partText(parts: PackageParts, path: string): string {
  const bytes = parts.get(path);
  if (!bytes) throw new Error(`The spreadsheet has no part "${path}"`);
  return new TextDecoder().decode(bytes);
}

/** What all sheets of a workbook draw on. */
interface SharedParts {
  /**
   * In the order of the file: a cell of type "s" holds an index into this list.
   */
  readonly strings: readonly string[];
  /**
   * Looked up by the index in a cell's "s" attribute.
   */
  readonly styles: readonly CellStyle[];
  readonly startsIn1904: boolean;
}

interface XlsxSheetOptions {
  readonly name: string;
  readonly shared: SharedParts;
  readonly maxRows: number;
  readonly maxColumns: number;
}

export function readXlsxSheet(text: string, options: XlsxSheetOptions): SpreadsheetSheet {
  const { name, shared, maxRows, maxColumns } = options;
  const rows: { number: number; cells: CellMap }[] = [];
  let number = 0;
  let rowCount = 0;
  let columnCount = 0;
  let nonEmptyRowCount = 0;
  // Other elements of a sheet, such as the anchor of a control, may hold a row too, so the parent
  // is checked.
  const isRow = (element: string, parent: string | undefined) => element === "row" && parent === "sheetData";
  for (const row of xmlElements(text, (element, parent) => (isRow(element, parent) ? "whole" : undefined))) {
    // Without a number of its own, a row or a cell follows the one before it.
    number = numericAttribute(row, "r") ?? number + 1;
    const cells = new Map<number, SpreadsheetCell>();
    // Rows past the limit are still read for the totals, but readCell then skips formatting their
    // numbers.
    const isKept = rows.length < maxRows;
    let column = 0;
    for (const element of childElements(row, "c")) {
      column = columnOf(attribute(element, "r")) ?? column + 1;
      const cell = readCell(element, shared, isKept && column <= maxColumns);
      if (!cell) continue;
      // Stands before the limit check, so that columns which aren't kept are counted as well.
      columnCount = Math.max(columnCount, column);
      if (column <= maxColumns) cells.set(column, cell);
    }
    if (cells.size === 0) continue;
    // Rows may name their own numbers in any order, so the highest is kept rather than the last.
    rowCount = Math.max(rowCount, number);
    nonEmptyRowCount += 1;
    if (isKept) rows.push({ number, cells });
  }
  return buildSheet({ name, rows, rowCount, columnCount, nonEmptyRowCount }, maxColumns);
}

/** The column of a reference such as "AB12", from 1. */
function columnOf(reference: string | undefined): number | undefined {
  const letters = /^\$?([a-z]{1,3})\$?\d*$/i.exec(reference ?? "")?.[1]?.toUpperCase();
  if (!letters) return undefined;
  // Counts in base 26 with A as 1. For "AB", A gives 0 * 26 + 65 - 64 = 1 and B then gives 1 * 26
  // + 66 - 64 = 28.
  return [...letters].reduce((column, letter) => column * 26 + letter.charCodeAt(0) - 64, 0);
}

/** What a cell shows. Of those beyond the limits, which are only counted, numbers aren't formatted. */
function readCell(
  element: XmlElement,
  { strings, styles, startsIn1904 }: SharedParts,
  isShown: boolean,
): SpreadsheetCell | undefined {
  // A cell that names no style has style 0. An index past the list leaves it without format and
  // fill.
  const style = styles[numericAttribute(element, "s") ?? 0];
  return buildCell(displayedValue(element, style?.numberFormat), style?.backgroundColor);

  function displayedValue(cell: XmlElement, format: string | undefined): string {
    const type = attribute(cell, "t") ?? "n";
    if (type === "inlineStr") return richText(childElement(cell, "is"));
    const text = textWithin(childElement(cell, "v"));
    // Only a cell of the number type, which is also the default, falls back on its formula. A text
    // formula may well have a blank result.
    if (text === "") return type === "n" ? formulaOf(cell) : "";
    if (type === "s") return strings[Number(text)] ?? "";
    if (type === "b") return text.trim() === "1" ? "TRUE" : "FALSE";
    // NaN leads to the text as written: for errors, for text results and for cells beyond the
    // limits. Text that isn't a number ends there too.
    const value = type === "n" && isShown ? Number(text) : Number.NaN;
    return Number.isFinite(value) ? formatNumber(value, format, startsIn1904) : unescaped(text);
  }
}

/** Programs that write sheets without calculating them leave results out. A total that isn't there would mislead. */
function formulaOf(cell: XmlElement): string {
  const formula = textWithin(childElement(cell, "f"));
  return formula && `=${formula}`;
}

function readSharedStrings(text: string): string[] {
  // Blank strings must stay in the list, as dropping one would shift the index of all that follow.
  return [...xmlElements(text, (name) => (name === "si" ? "whole" : undefined))].map(richText);
}

/** A text in one piece or in runs of different looks. How it is pronounced stands beside it and isn't shown. */
function richText(element: XmlElement | undefined): string {
  const pieces = element?.nodes.map((node) => {
    if (typeof node === "string") return "";
    if (node.name === "t") return textWithin(node);
    return node.name === "r" ? textWithin(childElement(node, "t")) : "";
  });
  // Done on the joined text, so an escape split between two runs is found too.
  return unescaped(pieces?.join("") ?? "");
}

/** Characters that XML can't hold are written as "_x000D_". */
function unescaped(text: string): string {
  if (!text.includes("_x")) return text;
  // Needs exactly four hexadecimal digits: "_x0041_" becomes "A", while "_x41_" stays. A replaced
  // piece isn't read again, so "_x005F_x000D_" comes out as the plain text "_x000D_".
  return text.replace(/_x([\da-f]{4})_/gi, (_, code: string) =>
    String.fromCharCode(Number.parseInt(code, 16)),
  );
}
