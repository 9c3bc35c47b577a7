/*
 * Checks tables through a whole editor: what copied cells become as plain text, which grips are
 * drawn and what they select, and which rows a pasted HTML table keeps. The helpers turn a cell's
 * place in reading order into a document position, so that the tests can name cells by number.
 */
import type { Editor } from "@tiptap/core";
import { CellSelection } from "@tiptap/pm/tables";
import { expect, test } from "vitest";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

const TABLE = "| a | b | c |\n| --- | --- | --- |\n| one\u001ftwo | 1 \\| 2 |  |";

function cells(editor: Editor): number[] {
  const found: number[] = [];
  editor.state.doc.descendants(({ type }, position) => {
    if (type.spec.tableRole === "cell" || type.spec.tableRole === "header_cell") found.push(position);
  });
  return found;
}

function selectCells(editor: Editor, first: number, last: number): void {
  const [anchor = 0, head = 0] = [cells(editor)[first], cells(editor)[last]];
  editor.view.dispatch(editor.state.tr.setSelection(CellSelection.create(editor.state.doc, anchor, head)));
}

// The two numbers are the first and last cell selected. Alone, cell 3 gives its blocks on separate
// lines; within rows a space joins them, since a markdown row can't break. The empty cell gives a
// space because an empty string would pass the question to the next serialiser.
test.each([
  ["cells of a row", 0, 2, "| a | b | c |\n| --- | --- | --- |"],
  ["rows", 0, 5, "| a | b | c |\n| --- | --- | --- |\n| one two | 1 \\| 2 |  |"],
  ["one cell", 3, 3, "one\ntwo"],
  ["an empty cell", 5, 5, " "],
])("copying %s gives their markdown", (_, first, last, text) => {
  const editor = openEditor({ content: TABLE });
  selectCells(editor, first, last);
  expect(editor.view.serializeForClipboard(editor.state.selection.content()).text).toBe(text);
});

test("a grip selects its column, and there are none for who may only read", () => {
  const editor = openEditor({ content: `x\n\n${TABLE}` });
  const grips = (selector: string) => editor.view.dom.querySelectorAll<HTMLElement>(selector);
  expect(grips("a")).toHaveLength(0);
  // One step enters the cell, the second its paragraph. Grips exist only while the selection is in
  // a table.
  editor.commands.setTextSelection((cells(editor)[0] ?? 0) + 2);
  expect([grips("a.grip-column").length, grips("a.grip-row").length]).toEqual([3, 2]);

  // Grips act on mousedown, so a click event alone would select nothing.
  grips("a.grip-column")[1]?.dispatchEvent(new MouseEvent("mousedown", { bubbles: true, cancelable: true }));
  expect(grips("a.grip-column.selected")).toHaveLength(1);
  // The column's header cell and the one below it.
  expect(grips(".selectedCell")).toHaveLength(2);
  editor.commands.deleteColumn();
  expect(getEditorMarkdown(editor)).toBe("x\n\n| a | c |\n| --- | --- |\n| one\u001ftwo |  |");

  editor.setEditable(false);
  expect(grips("a")).toHaveLength(0);
});

test("without header cells, rows alone have grips", () => {
  const editor = openEditor({ extensions: createCanvasEditorExtensions() });
  editor.commands.insertTable({ rows: 2, cols: 2, withHeaderRow: false });
  // Row grips come with the ordinary cell type, column grips with the header cell type, which
  // these extensions leave out.
  expect(editor.view.dom.querySelectorAll("a.grip-row")).toHaveLength(2);
  expect(editor.view.dom.querySelectorAll("a.grip-column")).toHaveLength(0);
});

test("a pasted table brings all its rows, and no caption among them", () => {
  const editor = openEditor({});
  // Head, body and foot each hold one row, so a section that got lost would show in the markdown.
  const head = "<caption>Sales</caption><colgroup><col></colgroup><thead><tr><th>a</th></tr></thead>";
  editor.view.pasteHTML(
    `<table>${head}<tbody><tr><td>b</td></tr></tbody><tfoot><tr><td>c</td></tr></tfoot></table>`,
  );
  expect(getEditorMarkdown(editor).trim()).toBe("| a |\n| --- |\n| b |\n| c |");
});
