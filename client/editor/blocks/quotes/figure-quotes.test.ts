/*
 * Drives quotes through commands, keys and paste, and reads the outcome as markdown. A quote is a
 * figure that holds the quoted paragraphs and a caption, and an empty caption leaves no trace in
 * the markdown. Positions given as numbers count the openings of these nested nodes.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown, setEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/**
 * Figure, quote and paragraph open before the text, so "one" spans 3 to 6 and "Ana" 9 to 12.
 */
const CAPTIONED = {
  type: "doc",
  content: [
    {
      type: "blockquoteFigure",
      content: [
        { type: "quote", content: [{ type: "paragraph", content: [{ type: "text", text: "one" }] }] },
        { type: "quoteCaption", content: [{ type: "text", text: "Ana" }] },
      ],
    },
  ],
};

test("a quote takes in whole text blocks as paragraphs, and refuses what it can't hold", () => {
  const editor = openEditor({ content: "# Head\n\n```\na\nb\n```" });
  // The heading and the code block both turn into paragraphs, and the line break in the code
  // becomes a hard break.
  editor.chain().selectAll().setBlockquote().run();
  expect(getEditorMarkdown(editor)).toBe("> Head\n>\n> a\\\n> b");
  expect(editor.state.selection.$from.parent.textContent).toBe("Head");

  const list = "- a\n- b\n\ntext";
  setEditorMarkdown(editor, list);
  // The list makes the command refuse before it changes anything, though the last block alone
  // would fit.
  expect(editor.chain().selectAll().setBlockquote().run()).toBe(false);
  expect(getEditorMarkdown(editor)).toBe(list);
});

test("toggling a quote off leaves its text", () => {
  const editor = openEditor({ content: CAPTIONED });
  // Position 4 lies within "one"; unwrapping drops the caption "Ana".
  editor.chain().setTextSelection(4).toggleBlockquote().run();
  expect(getEditorMarkdown(editor)).toBe("one");
  expect(editor.commands.unsetBlockquote()).toBe(false);
});

test("Enter at the end of a caption goes on below the quote", async () => {
  const editor = openEditor({ content: CAPTIONED });
  await focusEditor(editor, 12);
  await userEvent.keyboard("{Enter}after");
  expect(getEditorMarkdown(editor)).toBe("> one\n>\n> — Ana\n\nafter");
});

test("a second Enter at the end of a quote goes on below it", async () => {
  const editor = openEditor({});
  await focusEditor(editor, "start");
  // The second Enter finds an empty last line and moves it out. In the later quote that line is
  // the sole one, so the whole quote is undone and "last" lands in a plain paragraph.
  await userEvent.keyboard("> one{Enter}{Enter}after{Enter}> {Enter}last");
  expect(getEditorMarkdown(editor)).toBe("> one\n\nafter\n\nlast");
});

test("Backspace takes a quote back that was made by mistake", async () => {
  const editor = openEditor({ content: "> one" });
  await focusEditor(editor, "start");
  await userEvent.keyboard("{Backspace}");
  expect(getEditorMarkdown(editor)).toBe("one");
});

test("a pasted quote becomes one with all its text", () => {
  const editor = openEditor({});
  editor.view.pasteHTML("<blockquote><p>one</p><ul><li>two</li></ul><p>three</p></blockquote>");
  expect(getEditorMarkdown(editor)).toBe("> one\n\n- two\n\nthree");
});

test("a typed sign begins a quote, but none within another one", async () => {
  const editor = openEditor({ content: "one" });
  await focusEditor(editor, "start");
  await userEvent.keyboard("> two ");
  expect(getEditorMarkdown(editor)).toBe("> two one");
  editor.commands.setTextSelection(3);
  // A quote can't hold another one, so the rule declines and the sign stays as text, escaped in
  // markdown.
  await userEvent.keyboard("> ");
  expect(getEditorMarkdown(editor)).toBe("> \\> two one");
});
