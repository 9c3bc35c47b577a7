/*
 * Draws the notes on omitted rows, columns and sheets as a line of small text, or nothing at all
 * when the notes come back as an empty string.
 */
import type { SpreadsheetSheet } from "@/shared/office-files/spreadsheet/spreadsheet-workbook";
import { omissionNotes } from "./sheet-texts";

interface SheetFooterNotesProps {
  readonly sheet: SpreadsheetSheet;
  readonly omittedSheets: number;
}

/** Says below a table what of the file isn't shown. */
export function SheetFooterNotes({ sheet, omittedSheets }: SheetFooterNotesProps) {
  const notes = omissionNotes(sheet, omittedSheets);
  if (!notes) return null;
  return (
    <p className="shrink-0 border-border border-t bg-elevation-2 px-3 py-1.5 text-muted-foreground text-xs">
      {notes}
    </p>
  );
}
