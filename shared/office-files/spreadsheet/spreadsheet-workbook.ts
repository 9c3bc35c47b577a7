/** What the preview shows of a spreadsheet, whatever kind of file it was. */
export interface SpreadsheetWorkbook {
  readonly sheets: readonly SpreadsheetSheet[];
  /** The sheets in the file. */
  readonly sheetCount: number;
  readonly omittedSheets: number;
  /** What to know about the file before reading it. */
  readonly warning?: string;
}

export interface SpreadsheetSheet {
  readonly name: string;
  /** The kept rows, none of them empty, each with a cell for every visible column. */
  readonly rows: readonly (readonly SpreadsheetCell[])[];
  /** The number in the file of each kept row, from 1. */
  readonly rowNumbers: readonly number[];
  readonly rowCount: number;
  readonly columnCount: number;
  readonly nonEmptyRowCount: number;
  readonly visibleColumnCount: number;
  readonly omittedRows: number;
  readonly omittedColumns: number;
  /** True where a text was read only up to its limit: there is more than was counted. */
  readonly rowCountIsLowerBound?: boolean;
  readonly columnCountIsLowerBound?: boolean;
  readonly nonEmptyRowCountIsLowerBound?: boolean;
}

export interface SpreadsheetCell {
  /** As displayed; empty for an empty cell. */
  readonly value: string;
  /** "#" and six hexadecimal digits. */
  readonly backgroundColor?: string;
}

/** How much of a file is read: enough to see what it holds, few enough cells to be drawn at once. */
export const MAX_SHEETS = 20;
export const MAX_WORKBOOK_ROWS = 1_000;
export const MAX_DELIMITED_ROWS = 1_000;
export const MAX_COLUMNS = 50;

export interface WorkbookLimits {
  readonly maxSheets?: number;
  readonly maxRows?: number;
  readonly maxColumns?: number;
}

export const EMPTY_CELL: SpreadsheetCell = { value: "" };
