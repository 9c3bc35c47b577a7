/*
 * Translates between a range of cells and the target that a comment carries. One cell and several
 * cells have targets of different shapes; the type field tells them apart on the way back. The
 * range goes through orderedRange first, so what comes back need not start where the drag began.
 */
import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import type { SpreadsheetCellTarget, SpreadsheetRangeTarget } from "../../annotations/annotation-target";
import { type CellRange, orderedRange, rangeLabel } from "../sheet/cell-range";

export type SpreadsheetTarget = SpreadsheetCellTarget | SpreadsheetRangeTarget;

/** What a comment on these cells points at. */
export function toSpreadsheetTarget(
  sheet: Pick<SpreadsheetSheet, "name">,
  sheetIndex: number,
  range: CellRange,
): SpreadsheetTarget {
  const { start, end } = orderedRange(range);
  const place = { sheet_index: sheetIndex, sheet_name: sheet.name };
  const label = rangeLabel(range);
  // From row 4, column 2 to the same cell gives a spreadsheet_cell; if the end is in column 3 it
  // is a spreadsheet_range.
  if (start.rowNumber === end.rowNumber && start.columnNumber === end.columnNumber) {
    return {
      type: "spreadsheet_cell",
      ...place,
      row_number: start.rowNumber,
      column_number: start.columnNumber,
      cell_label: label,
    };
  }
  return {
    type: "spreadsheet_range",
    ...place,
    start_row_number: start.rowNumber,
    end_row_number: end.rowNumber,
    start_column_number: start.columnNumber,
    end_column_number: end.columnNumber,
    range_label: label,
  };
}

/**
 * The sheet's index isn't part of the result, so a caller has to compare it before using the
 * range.
 */
export function rangeOfTarget(target: SpreadsheetTarget): CellRange {
  if (target.type === "spreadsheet_cell") {
    const cell = { rowNumber: target.row_number, columnNumber: target.column_number };
    return { start: cell, end: cell };
  }
  return {
    start: { rowNumber: target.start_row_number, columnNumber: target.start_column_number },
    end: { rowNumber: target.end_row_number, columnNumber: target.end_column_number },
  };
}
