import "./tables.css";
import type { Extensions } from "@tiptap/core";
import {
  plainTableCell,
  plainTableRow,
  table,
  tableCell,
  tableHeader,
  tableRow,
} from "@/shared/document/schema/tables";
import { tableClipboardText } from "./table-clipboard-text";
import { tableGrips } from "./table-grips";
import { tableRowsOf } from "./table-html";

/** Narrower than this, columns hold no words: the table grows wider than the text and scrolls. */
const NARROWEST_COLUMN_PX = 80;

const readableTable = table
  .extend({
    parseHTML: () => [{ tag: "table", contentElement: (element) => tableRowsOf(element as HTMLElement) }],
  })
  .configure({ cellMinWidth: NARROWEST_COLUMN_PX });

function withRowGrips(cell: typeof tableCell): typeof tableCell {
  return cell.extend({
    addProseMirrorPlugins() {
      return [tableGrips(this.editor, "row")];
    },
  });
}

const headerWithGrips = tableHeader.extend({
  addProseMirrorPlugins() {
    return [tableGrips(this.editor, "column")];
  },
});

/** Tables as people work with them. Where header cells aren't allowed, pasted ones become ordinary cells. */
export function tableEntries(allowsHeaderCells: boolean): Extensions {
  const cells = allowsHeaderCells
    ? [withRowGrips(tableCell), headerWithGrips, tableRow]
    : [withRowGrips(plainTableCell), plainTableRow];
  return [readableTable, ...cells, tableClipboardText];
}
