/*
 * Turns separated text into a workbook with a single sheet. The text is first split into raw
 * records with their quotes resolved, then blank records are dropped and the rest cut to the row
 * and column limits. Records are numbered before the blank ones go, so a row keeps its place in
 * the text. Where splitting stops early, the counts are marked as lower bounds.
 */
import {
  EMPTY_CELL,
  MAX_COLUMNS,
  MAX_DELIMITED_ROWS,
  type SpreadsheetCell,
  type SpreadsheetWorkbook,
} from "@/shared/office-files/spreadsheet/spreadsheet-workbook";

interface DelimitedTextOptions {
  readonly delimiter: string;
  readonly sheetName?: string | undefined;
  readonly maxRows?: number;
  readonly maxColumns?: number;
}

/** Reads a comma- or tab-separated text as a workbook of one sheet. */
export function parseDelimitedText(
  text: string,
  { delimiter, sheetName, maxRows = MAX_DELIMITED_ROWS, maxColumns = MAX_COLUMNS }: DelimitedTextOptions,
): SpreadsheetWorkbook {
  // One record more than may be shown is asked for: with a limit of 1,000, a text of 1,001 filled
  // records yields one omitted row.
  const { rows: records, malformed, truncated } = tokenizeDelimited(text, delimiter, maxRows + 1);
  const filled = records
    .map((fields, index) => ({ number: index + 1, values: fields.map(normalizeValue) }))
    .filter(({ values }) => values.some((value) => value !== ""));
  const kept = filled.slice(0, maxRows);
  const columnCount = filled.reduce((widest, { values }) => Math.max(widest, values.length), 0);
  const visibleColumnCount = Math.min(columnCount, maxColumns);
  // Blank records can leave fewer filled rows than the limit although text remains unread;
  // `truncated` then still makes one omitted row.
  const sheet = {
    name: sheetName || "Sheet 1",
    rows: kept.map(({ values }) =>
      Array.from({ length: visibleColumnCount }, (_, column) => cell(values[column])),
    ),
    rowNumbers: kept.map(({ number }) => number),
    rowCount: records.length,
    columnCount,
    nonEmptyRowCount: filled.length,
    visibleColumnCount,
    omittedRows: Math.max(filled.length - kept.length, truncated ? 1 : 0),
    omittedColumns: columnCount - visibleColumnCount,
    rowCountIsLowerBound: truncated,
    columnCountIsLowerBound: truncated,
    nonEmptyRowCountIsLowerBound: truncated,
  };
  return {
    sheets: [sheet],
    sheetCount: 1,
    omittedSheets: 0,
    ...(malformed && {
      warning: "This file appears malformed (unterminated quoted value); the preview may be inaccurate.",
    }),
  };
}

interface DelimitedRecords {
  readonly rows: string[][];
  /** The text ended within quotes. */
  readonly malformed: boolean;
  /** There was more text after the last record that could be taken. */
  readonly truncated: boolean;
}

/** Splits a text into records of fields, at most as many as the limit says. */
export function tokenizeDelimited(text: string, delimiter: string, recordLimit: number): DelimitedRecords {
  const rows: string[][] = [];
  // The delimiter enters a character class unescaped and is compared with one matched character,
  // so it must be a single character without special meaning there.
  const marks = new RegExp(`[\\r\\n"${delimiter}]`, "g");
  let record: string[] = [];
  let field = "";
  let malformed = false;
  let position = 0;
  while (position < text.length) {
    marks.lastIndex = position;
    const mark = marks.exec(text);
    field += text.slice(position, mark?.index);
    if (!mark) break;
    position = mark.index + 1;
    if (mark[0] === '"') {
      // Quotes may open anywhere in a field: `a"b,c"d` gives `ab,cd`. Without a closing quote the
      // rest of the text is taken and the loop ends.
      const end = endOfQuotes(text, position);
      field += text.slice(position, end).replaceAll('""', '"');
      malformed = end === undefined;
      position = end === undefined ? text.length : end + 1;
      continue;
    }
    record.push(field);
    field = "";
    if (mark[0] === delimiter) continue;
    // Taken as two line ends, CR LF would add an empty record and shift all later row numbers.
    if (mark[0] === "\r" && text[position] === "\n") position += 1;
    rows.push(record);
    record = [];
    if (rows.length >= recordLimit) return { rows, malformed: false, truncated: position < text.length };
  }
  // The last record may lack a line end: `a,` gives "a" and an empty field, while a closing line
  // break adds no record.
  if (field !== "" || record.length > 0) rows.push([...record, field]);
  return { rows, malformed, truncated: false };
}

/** The place of the quote that ends a quoted text; two in a row stand for one within it. */
function endOfQuotes(text: string, start: number): number | undefined {
  let quote = text.indexOf('"', start);
  while (quote >= 0 && text[quote + 1] === '"') quote = text.indexOf('"', quote + 2);
  return quote < 0 ? undefined : quote;
}

/**
 * A field of mere white space becomes empty here, so a record of such fields counts as blank.
 */
function normalizeValue(field: string): string {
  return field.replace(/\r\n?/g, "\n").trim();
}

function cell(value: string | undefined): SpreadsheetCell {
  return value ? { value } : EMPTY_CELL;
}
