import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import type { Rect } from "../../annotations/geometry";
import { type CellRange, orderedRange } from "../sheet/cell-range";

/** Where a range lies in the frame around its table; nothing while none of its cells is drawn. */
export function cellRangeRect(frame: Element, sheet: SpreadsheetSheet, range: CellRange): Rect | undefined {
  const { start, end } = orderedRange(range);
  const first = sheet.rowNumbers.findIndex((number) => number >= start.rowNumber);
  const last = sheet.rowNumbers.findLastIndex((number) => number <= end.rowNumber);
  if (first < 0 || last < first) return undefined;
  const upperLeft = cellElement(frame, first, start.columnNumber);
  const lowerRight = cellElement(frame, last, Math.min(end.columnNumber, sheet.visibleColumnCount));
  if (!upperLeft || !lowerRight) return undefined;

  const origin = frame.getBoundingClientRect();
  const [from, to] = [upperLeft.getBoundingClientRect(), lowerRight.getBoundingClientRect()];
  return {
    x: from.left - origin.left,
    y: from.top - origin.top,
    width: to.right - from.left,
    height: to.bottom - from.top,
  };
}

/** A drawn cell, by the place of its row among the kept ones. */
export function cellElement(frame: Element, rowIndex: number, columnNumber: number): Element | undefined {
  // The columns' letters stand before the rows, and each row's number before its cells.
  return frame.querySelector("table")?.rows[rowIndex + 1]?.cells[columnNumber];
}
