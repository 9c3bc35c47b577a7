import { columnLabel } from "@/shared/office-files/spreadsheet/column-label";
import { readOdsWorkbook } from "@/shared/office-files/spreadsheet/read-ods";
import { readXlsxWorkbook } from "@/shared/office-files/spreadsheet/read-xlsx";
import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";

/** More than anybody has the assistant look through, and what the process has memory for. */
const LIMITS = { maxSheets: 50, maxRows: 20_000, maxColumns: 100 };

/** A workbook as people see it: its sheets by name, and each value in its cell's format. */
export async function workbookText(bytes: Uint8Array, kind: "ods" | "xlsx"): Promise<string> {
  const read = kind === "ods" ? readOdsWorkbook : readXlsxWorkbook;
  const { sheets, omittedSheets } = await read(bytes, LIMITS);
  const texts = sheets.filter(({ rows }) => rows.length > 0).map(sheetText);
  if (omittedSheets > 0 && texts.length > 0) texts.push(`[Sheets left out: ${omittedSheets}]`);
  return texts.join("\n\n");
}

function sheetText(sheet: SpreadsheetSheet): string {
  const { name, rows, rowNumbers, visibleColumnCount, omittedRows, omittedColumns } = sheet;
  const columns = Array.from({ length: visibleColumnCount }, (_, index) => columnLabel(index + 1));
  const omitted = [omittedRows && `rows: ${omittedRows}`, omittedColumns && `columns: ${omittedColumns}`];
  const note = omitted.filter(Boolean).join(", ");
  return [
    `[Sheet “${name}”]`,
    ["", ...columns].join("\t"),
    ...rows.map((row, index) => [rowNumbers[index], ...row.map(({ value }) => oneLine(value))].join("\t")),
    ...(note ? [`[Left out of this sheet: ${note}]`] : []),
  ].join("\n");
}

function oneLine(value: string): string {
  return value.replace(/\s+/g, " ").trim();
}
