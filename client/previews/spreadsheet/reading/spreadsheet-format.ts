/** How a spreadsheet's file is to be read. */
export type SpreadsheetFormat =
  | { readonly kind: "delimited"; readonly delimiter: string; readonly sheetName: string }
  | { readonly kind: "ods" }
  | { readonly kind: "xlsx" };

/** The name tells first: some systems call a comma-separated text a workbook. */
export function spreadsheetFormat(fileName: string, contentType: string): SpreadsheetFormat {
  const [, baseName = fileName, extension = ""] = /^(.+)\.([^.]+)$/.exec(fileName) ?? [];
  const name = extension.toLowerCase();
  const isTabSeparated =
    name === "tsv" || name === "tab" || contentType.startsWith("text/tab-separated-values");
  const isDelimited = isTabSeparated || name === "csv" || contentType.startsWith("text/csv");
  if (isDelimited) return { kind: "delimited", delimiter: isTabSeparated ? "\t" : ",", sheetName: baseName };
  const isOds = name === "ods" || contentType.includes("opendocument.spreadsheet");
  return { kind: isOds ? "ods" : "xlsx" };
}
