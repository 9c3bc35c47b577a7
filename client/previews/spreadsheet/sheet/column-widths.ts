import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";

/** Of a letter in the table's font, about. */
const LETTER_PX = 8;
/** What a cell keeps free beside its text, with its line. */
const ROOM_PX = 18;
const MIN_WIDTH_PX = 64;
const MAX_WIDTH_PX = 320;

/** The width of each column by its longest line: every row is laid out by itself. */
export function columnWidths({ rows, visibleColumnCount }: SpreadsheetSheet): number[] {
  const lengths = new Array<number>(visibleColumnCount).fill(0);
  for (const row of rows) {
    row.forEach(({ value }, column) => {
      if (value !== "") lengths[column] = Math.max(lengths[column] ?? 0, longestLine(value));
    });
  }
  return lengths.map((length) =>
    Math.min(Math.max(length * LETTER_PX + ROOM_PX, MIN_WIDTH_PX), MAX_WIDTH_PX),
  );
}

export function rowNumberWidth(rowNumbers: readonly number[]): number {
  return Math.max(String(rowNumbers.at(-1) ?? "").length * LETTER_PX + ROOM_PX, 40);
}

function longestLine(value: string): number {
  if (!value.includes("\n")) return value.length;
  return Math.max(...value.split("\n", 100).map((line) => line.length));
}
