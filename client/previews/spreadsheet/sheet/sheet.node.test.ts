/*
 * Checks the pure helpers of the sheet view with tables of cases: white text on dark fills, labels
 * of cell ranges, and the texts on size and omissions. No page is drawn.
 */
import { expect, test } from "vitest";
import { isDarkFill } from "./cell-colors";
import { rangeLabel } from "./cell-range";
import { omissionNotes, sheetSize } from "./sheet-texts";

// The two greys stand on either side of the threshold: 128 / 255 is about 0.502 and not dark, 127
// / 255 about 0.498 and dark.
test.each([
  ["#000080", true],
  ["#808080", false],
  ["#7f7f7f", true],
  ["#ffee00", false],
])("the fill %s needs white text: %s", (fill, isDark) => {
  expect(isDarkFill(fill)).toBe(isDark);
});

// Corners are row, column, row, column. The first case gives the lower right corner first; columns
// 27 and 703 are where labels grow to two and three letters.
test.each([
  [[7, 4, 2, 2], "B2:D7"],
  [[1, 26, 1, 26], "Z1"],
  [[3, 27, 3, 703], "AA3:AAA3"],
])("the corners %j make the range %s", ([fromRow = 0, fromColumn = 0, toRow = 0, toColumn = 0], label) => {
  const start = { rowNumber: fromRow, columnNumber: fromColumn };
  expect(rangeLabel({ start, end: { rowNumber: toRow, columnNumber: toColumn } })).toBe(label);
});

/**
 * A sheet with nothing left out; each case below overrides just the fields it is about.
 */
const SHEET = {
  ...{ name: "Boats", rows: [[{ value: "x" }]], rowNumbers: [1], visibleColumnCount: 1 },
  ...{ rowCount: 1, columnCount: 1, nonEmptyRowCount: 1, omittedRows: 0, omittedColumns: 0 },
};
const LOWER_BOUNDS = {
  rowCountIsLowerBound: true,
  columnCountIsLowerBound: true,
  nonEmptyRowCountIsLowerBound: true,
};

test.each([
  [{}, 0, "1 row x 1 column", ""],
  [
    { nonEmptyRowCount: 1200, omittedRows: 1199 },
    0,
    "1 row x 1 column",
    "Showing 1 non-empty row of 1,200 non-empty rows",
  ],
  [
    { ...LOWER_BOUNDS, omittedRows: 1, columnCount: 3, omittedColumns: 2 },
    1,
    "1+ rows x 3+ columns",
    "Showing first 1 non-empty row; more rows omitted · Showing first 1 column of 3+ columns · 1 sheet omitted",
  ],
])("what %j leaves out is told", (more, omittedSheets, size, notes) => {
  const sheet = { ...SHEET, ...more };
  expect([sheetSize(sheet), omissionNotes(sheet, omittedSheets)]).toEqual([size, notes]);
});
