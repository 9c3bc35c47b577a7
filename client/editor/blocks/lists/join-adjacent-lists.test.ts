/*
 * Checks in a live editor when two lists that meet become one. The documents come from markdown,
 * where changing the sign from "-" to "*" begins a second list right below the first. Edits are
 * dispatched as transactions or typed as keys, and the block names and item counts then show
 * whether a join followed.
 */
import type { Editor } from "@tiptap/core";
import { TextSelection } from "@tiptap/pm/state";
import { ySyncPluginKey } from "@tiptap/y-tiptap";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { openEditor } from "@/client/testing/open-editor";
import { setEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

const blocks = (editor: Editor) => editor.state.doc.children.map(({ type }) => type.name);

/** The position at which the top block of that number begins. */
const start = (editor: Editor, index: number) => editor.state.doc.resolve(0).posAtIndex(index);

/**
 * With isRemote the transaction is marked as a change from the shared document, which must not set
 * off a join.
 */
function removeBlock(editor: Editor, index: number, isRemote = false): void {
  const { tr } = editor.state;
  tr.delete(start(editor, index), start(editor, index + 1));
  if (isRemote) tr.setMeta(ySyncPluginKey, { isChangeOrigin: true });
  editor.view.dispatch(tr);
}

test("lists become one when nothing is left between them, if they are of one kind", () => {
  const editor = openEditor({ content: "- a\n\nx\n\n- b\n\ny\n\n1. c\n\nz" });
  // Without x the two bullet lists meet and join, which moves y up to index 1 for the next
  // removal.
  removeBlock(editor, 1);
  expect(blocks(editor)).toEqual(["bulletList", "paragraph", "orderedList", "paragraph"]);
  expect(editor.state.doc.child(0).childCount).toBe(2);
  removeBlock(editor, 1);
  expect(blocks(editor)).toEqual(["bulletList", "orderedList", "paragraph"]);
});

test("neighbouring lists stay apart while others are edited, and others' edits join nothing", () => {
  const editor = openEditor({ content: "- a\n\n* b\n\nx\n\n- c\n\ny" });
  // Past the openings of list, item and paragraph, 3 is the place right before "b".
  editor.commands.insertContentAt(start(editor, 1) + 3, "more ");
  editor.commands.insertContentAt(editor.state.doc.content.size, "end");
  expect(blocks(editor).filter((name) => name === "bulletList")).toHaveLength(3);
  removeBlock(editor, 2, true);
  expect(blocks(editor).filter((name) => name === "bulletList")).toHaveLength(3);
});

test("Backspace at the start of a list's first item joins it to the list above", async () => {
  const editor = openEditor({ content: "- a\n\n* b\n* c" });
  const caretInItem = (index: number) => {
    const item = editor.state.doc.resolve(start(editor, 1) + 1).posAtIndex(index);
    editor.view.dispatch(editor.state.tr.setSelection(TextSelection.create(editor.state.doc, item + 2)));
    editor.view.focus();
  };
  // "c" is the second item, so its Backspace must not join the lists.
  caretInItem(1);
  await userEvent.keyboard("{Backspace}");
  expect(editor.state.doc.child(0).childCount).toBe(1);
  setEditorMarkdown(editor, "- a\n\n* b\n* c");
  caretInItem(0);
  await userEvent.keyboard("{Backspace}");
  expect(editor.state.doc.child(0).textContent).toBe("abc");
  expect(editor.state.doc.child(0).childCount).toBe(3);
});
