import {
  EMPTY_CELL,
  type SpreadsheetCell,
  type SpreadsheetSheet,
  type SpreadsheetWorkbook,
} from "./spreadsheet-workbook";

/** No cell of the common programs holds more. */
const MAX_CELL_CHARACTERS = 32_767;
/** One long text can stand in every cell of a small file, and each is drawn. */
const MAX_WORKBOOK_CHARACTERS = 64 * 1024 * 1024;

/** The cells of a row that show something, by their column from 1. */
export type CellMap = ReadonlyMap<number, SpreadsheetCell>;

export interface SheetContent {
  readonly name: string;
  readonly rows: readonly { readonly number: number; readonly cells: CellMap }[];
  readonly rowCount: number;
  readonly columnCount: number;
  readonly nonEmptyRowCount: number;
}

export function buildSheet(content: SheetContent, maxColumns: number): SpreadsheetSheet {
  const { name, rows, rowCount, columnCount, nonEmptyRowCount } = content;
  const visibleColumnCount = Math.min(columnCount, maxColumns);
  return {
    name,
    rows: rows.map(({ cells }) =>
      Array.from({ length: visibleColumnCount }, (_, index) => cells.get(index + 1) ?? EMPTY_CELL),
    ),
    rowNumbers: rows.map(({ number }) => number),
    rowCount,
    columnCount,
    nonEmptyRowCount,
    visibleColumnCount,
    omittedRows: nonEmptyRowCount - rows.length,
    omittedColumns: columnCount - visibleColumnCount,
  };
}

export function buildWorkbook(sheets: readonly SpreadsheetSheet[], sheetCount: number): SpreadsheetWorkbook {
  let characters = 0;
  for (const { rows } of sheets) {
    for (const row of rows) for (const { value } of row) characters += value.length;
  }
  if (characters > MAX_WORKBOOK_CHARACTERS) throw new Error("The spreadsheet is too large to be shown");
  return { sheets, sheetCount, omittedSheets: Math.max(sheetCount - sheets.length, 0) };
}

/** A cell that shows something, or nothing. */
export function buildCell(text: string, backgroundColor: string | undefined): SpreadsheetCell | undefined {
  const value = text.slice(0, MAX_CELL_CHARACTERS);
  if (backgroundColor) return { value, backgroundColor };
  return value === "" ? undefined : { value };
}
