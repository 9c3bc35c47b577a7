/** What a spreadsheet would run as a formula. */
const FORMULA_START = /^[=+\-@\t\r]/;

/** Spreadsheets read a file without this mark in the letters of their country: "Novotný" would come out wrong. */
const BYTE_ORDER_MARK = "\uFEFF";

export type Cell = string | number | null;

/** A table as text, its column names first. */
export function csvText(rows: readonly (readonly Cell[])[]): string {
  return BYTE_ORDER_MARK + rows.map((cells) => `${cells.map(cellText).join(",")}\r\n`).join("");
}

function cellText(cell: Cell): string {
  if (typeof cell !== "string") return cell === null ? "" : String(cell);
  // The apostrophe makes it text wherever it is opened.
  const text = FORMULA_START.test(cell) ? `'${cell}` : cell;
  return text === cell && !/[",\r\n]/.test(text) ? text : `"${text.replaceAll('"', '""')}"`;
}
