/*
 * Words the size of a sheet and what is left out of it. Both texts build on one counting helper,
 * which marks counts that are only lower bounds with a plus sign.
 */
import { pluralize } from "@/client/core/format/words";
import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";

/** "1 row", "1,200 rows", "1,001+ rows" where there are more than were counted. */
function counted(count: number, noun: string, isLowerBound = false): string {
  const mark = isLowerBound ? "+" : "";
  // A lower bound takes the plural even at one: "1+ rows".
  return `${count.toLocaleString("en-US")}${mark} ${pluralize(noun, isLowerBound ? 2 : count)}`;
}

export function sheetSize(sheet: SpreadsheetSheet): string {
  const rows = counted(sheet.rowCount, "row", sheet.rowCountIsLowerBound);
  return `${rows} x ${counted(sheet.columnCount, "column", sheet.columnCountIsLowerBound)}`;
}

/** Says what of the file isn't shown. */
export function omissionNotes(sheet: SpreadsheetSheet, omittedSheets: number): string {
  const notes: string[] = [];
  const keptRows = counted(sheet.rows.length, "non-empty row");
  // With a lower bound the true total is unknown, so no "of" figure is given; otherwise 1 kept of
  // 1,200 reads "Showing 1 non-empty row of 1,200 non-empty rows".
  if (sheet.omittedRows > 0 && sheet.nonEmptyRowCountIsLowerBound) {
    notes.push(`Showing first ${keptRows}; more rows omitted`);
  } else if (sheet.omittedRows > 0) {
    notes.push(`Showing ${keptRows} of ${counted(sheet.nonEmptyRowCount, "non-empty row")}`);
  }
  if (sheet.omittedColumns > 0) {
    const columns = counted(sheet.columnCount, "column", sheet.columnCountIsLowerBound);
    notes.push(`Showing first ${counted(sheet.visibleColumnCount, "column")} of ${columns}`);
  }
  if (omittedSheets > 0) notes.push(`${counted(omittedSheets, "sheet")} omitted`);
  return notes.join(" · ");
}
