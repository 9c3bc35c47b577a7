import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import type { CellPosition, CellRange } from "../sheet/cell-range";

const STEPS: Readonly<Record<string, readonly [rows: number, columns: number]>> = {
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1],
};

/** What an arrow key chooses: the next cell, or with Shift a range that reaches to it. Other keys choose nothing. */
export function rangeAfterKey(
  { key, shiftKey }: Pick<KeyboardEvent, "key" | "shiftKey">,
  sheet: Pick<SpreadsheetSheet, "rowNumbers" | "visibleColumnCount">,
  chosen: CellRange | undefined,
): CellRange | undefined {
  const step = STEPS[key];
  const [firstRow] = sheet.rowNumbers;
  if (!step || firstRow === undefined) return undefined;
  if (!chosen) {
    const first = { rowNumber: firstRow, columnNumber: 1 };
    return { start: first, end: first };
  }
  // Rows that aren't shown are passed over.
  const row = sheet.rowNumbers.indexOf(chosen.end.rowNumber) + step[0];
  const column = chosen.end.columnNumber + step[1];
  const end: CellPosition = {
    rowNumber: sheet.rowNumbers[row] ?? chosen.end.rowNumber,
    columnNumber: Math.min(Math.max(column, 1), sheet.visibleColumnCount),
  };
  return { start: shiftKey ? chosen.start : end, end };
}
