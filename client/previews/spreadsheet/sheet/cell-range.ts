import { columnLabel } from "@/shared/office-files/spreadsheet/column-label";

/** A cell by the numbers that the file gives its row and column, from 1. */
export interface CellPosition {
  readonly rowNumber: number;
  readonly columnNumber: number;
}

/** The cells between two corners, in whichever order they were chosen. */
export interface CellRange {
  readonly start: CellPosition;
  readonly end: CellPosition;
}

/** The same cells, from the upper left corner to the lower right one. */
export function orderedRange({ start, end }: CellRange): CellRange {
  return {
    start: {
      rowNumber: Math.min(start.rowNumber, end.rowNumber),
      columnNumber: Math.min(start.columnNumber, end.columnNumber),
    },
    end: {
      rowNumber: Math.max(start.rowNumber, end.rowNumber),
      columnNumber: Math.max(start.columnNumber, end.columnNumber),
    },
  };
}

/** "B7" for one cell, "B2:D7" for several. */
export function rangeLabel(range: CellRange): string {
  const { start, end } = orderedRange(range);
  const [first, last] = [start, end].map((cell) => `${columnLabel(cell.columnNumber)}${cell.rowNumber}`);
  return first === last ? `${first}` : `${first}:${last}`;
}
