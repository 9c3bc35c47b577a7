/*
 * Runs the editor's menus on real documents in a browser and checks most results through the
 * Markdown that the document gives afterwards. The tests of showsTextMenu ask the function
 * directly, without rendering. The others render all menus and click and type as a user would;
 * within a test each step works on what the one before it left, so their order matters.
 */
import type { Editor } from "@tiptap/core";
import { CellSelection } from "@tiptap/pm/tables";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { EditorMenus } from "./editor-menus";
import { showsTextMenu } from "./text/shows-text-menu";

/**
 * Two columns by two rows, so that one selected column isn't yet the whole table.
 */
const TABLE = "| a | b |\n| --- | --- |\n| 1 | 2 |";

/**
 * Looks within single text nodes, so text that crosses the edge of a mark isn't found. If several
 * nodes contain it, the last one wins.
 */
function select(editor: Editor, text: string): void {
  editor.state.doc.descendants((node, position) => {
    const place = node.text?.indexOf(text) ?? -1;
    if (place < 0) return;
    // A text node's position lies just before its first character. In "see notes.md there" the
    // text starts at 1 and the name at index 4, so the selection runs from 5 to 13.
    editor.commands.setTextSelection({ from: position + place, to: position + place + text.length });
  });
  editor.view.focus();
}

async function openMenus(content: string): Promise<{ editor: Editor; onComment: () => void }> {
  const editor = openEditor({ content });
  const onComment = vi.fn();
  await render(<EditorMenus editor={editor} userCanEditCanvas onComment={onComment} />);
  return { editor, onComment };
}

test.each([
  ["text", "some text", "some", true],
  ["a part of a link", "a [long link](https://example.com) on", "a long", true],
  ["a link", "a [long link](https://example.com)", "long", false],
  ["code", "```\nsome code\n```", "code", false],
])("the text menu and %s", (_, content, text, shows) => {
  const editor = openEditor({ content });
  expect(showsTextMenu(editor)).toBe(false);
  // "a long" spans plain text and the start of the link, two nodes that select can't search as
  // one. Its six characters lie between positions 1 and 7.
  if (text === "a long") editor.commands.setTextSelection({ from: 1, to: 7 });
  else select(editor, text);
  expect(showsTextMenu(editor)).toBe(shows);
  // The selection stays as it was; only the right to edit is gone.
  editor.setEditable(false);
  expect(showsTextMenu(editor)).toBe(false);
});

test("the text menu leaves empty paragraphs and captions alone", () => {
  const paragraph = (text: string) => ({ type: "paragraph", content: text ? [{ type: "text", text }] : [] });
  const editor = openEditor({ content: { type: "doc", content: [paragraph(""), paragraph("")] } });
  // The empty paragraphs take positions 0 to 2 and 2 to 4, so this range isn't empty but holds no
  // text.
  editor.commands.setTextSelection({ from: 1, to: 3 });
  expect(showsTextMenu(editor)).toBe(false);
  const caption = { type: "quoteCaption", content: [{ type: "text", text: "Ana" }] };
  editor.commands.setContent({
    type: "blockquoteFigure",
    content: [{ type: "quote", content: [paragraph("Well said")] }, caption],
  });
  select(editor, "said");
  expect(showsTextMenu(editor)).toBe(true);
  select(editor, "Ana");
  expect(showsTextMenu(editor)).toBe(false);
});

test("selected text becomes a heading, a list and bold, and the menu follows", async () => {
  const { editor, onComment } = await openMenus("some text");
  select(editor, "some");
  await userEvent.click(page.getByRole("button", { name: "Paragraph" }));
  await userEvent.click(page.getByRole("button", { name: "Heading 5" }));
  // The button that opens the list is named after the current block, so its new name shows that
  // the menu followed.
  await expect.element(page.getByRole("button", { name: "Heading 5" })).toBeVisible();
  expect(getEditorMarkdown(editor)).toBe("##### some text");

  await userEvent.click(page.getByRole("button", { name: "Heading 5" }));
  await userEvent.click(page.getByRole("button", { name: "Paragraph" }));
  await userEvent.click(page.getByRole("button", { name: "Bold" }));
  await userEvent.click(page.getByRole("button", { name: "Bullet list" }));
  await expect
    .element(page.getByRole("button", { name: "Bullet list" }))
    .toHaveAttribute("aria-pressed", "true");
  expect(getEditorMarkdown(editor)).toBe("- **some** text");
  await userEvent.click(page.getByRole("button", { name: "Bullet list" }));
  await expect
    .element(page.getByRole("button", { name: "Bullet list" }))
    .toHaveAttribute("aria-pressed", "false");

  await userEvent.click(page.getByRole("button", { name: "Comment" }));
  // Also makes sure that the click event isn't handed on as an argument.
  expect(onComment).toHaveBeenCalledExactlyOnceWith();
});

test("Ctrl+K links selected text, and without any it is left to the page", async () => {
  const { editor } = await openMenus("see notes.md there");
  const pageHears = vi.fn();
  // Listens above the editor, so it records only the keys whose events are allowed to travel up to
  // the document.
  document.addEventListener("keydown", pageHears);
  select(editor, "notes.md");
  await userEvent.keyboard("{Control>}k{/Control}");
  await expect.element(page.getByPlaceholder("Enter URL")).toHaveValue("notes.md");
  expect(pageHears.mock.calls.filter(([{ key }]) => key === "k")).toEqual([]);
  await userEvent.fill(page.getByPlaceholder("Enter URL"), "javascript:alert(1)");
  await userEvent.keyboard("{Enter}");
  // The refused address leaves the form open with the focus in its field, ready for the next
  // attempt.
  await expect.element(page.getByPlaceholder("Enter URL")).toBeInvalid();
  await expect.element(page.getByPlaceholder("Enter URL")).toHaveFocus();
  await userEvent.fill(page.getByPlaceholder("Enter URL"), "example.com");
  await userEvent.keyboard("{Enter}");
  expect(getEditorMarkdown(editor)).toBe("see [notes.md](https://example.com) there");

  // The menu of the link itself works on all of it.
  await expect.poll(() => editor.isFocused).toBe(true);
  // Marks take up no positions, so the link still runs from 5 to 13 and a caret at 8 is inside it.
  editor.commands.setTextSelection(8);
  await userEvent.click(page.getByRole("button", { name: "Remove link" }));
  expect(getEditorMarkdown(editor)).toBe("see notes.md there");

  // This caret is in "see" and selects nothing, so the page hears the shortcut for the first time.
  editor.commands.setTextSelection(2);
  await userEvent.keyboard("{Control>}k{/Control}");
  expect(pageHears.mock.calls.filter(([{ key }]) => key === "k")).toHaveLength(1);
  document.removeEventListener("keydown", pageHears);
});

test("a selected column keeps its menu for the next command, a whole table has none", async () => {
  const { editor } = await openMenus(TABLE);
  await focusEditor(editor, 4);
  // The second grip belongs to column b.
  const grip = document.querySelectorAll("a.grip-column")[1];
  grip?.dispatchEvent(new MouseEvent("mousedown", { bubbles: true, cancelable: true }));
  await userEvent.click(page.getByRole("button", { name: "Add column before" }));
  await userEvent.click(page.getByRole("button", { name: "Add column after" }));
  // Column b stayed selected after the first insertion, so the second went to its other side.
  expect(getEditorMarkdown(editor)).toBe("| a |  | b |  |\n| --- | --- | --- | --- |\n| 1 |  | 2 |  |");
  expect(page.getByRole("button", { name: "Bold" }).elements()).toEqual([]);
  await userEvent.click(page.getByRole("button", { name: "Delete column" }));
  expect(getEditorMarkdown(editor)).toBe("| a |  |  |\n| --- | --- | --- |\n| 1 |  |  |");

  const cells: number[] = [];
  editor.state.doc.descendants(({ type }, position) => {
    // Header cells count too. With the first cell as anchor and the last as head, the selection
    // covers all three columns and both rows.
    if (type.spec.tableRole === "cell" || type.spec.tableRole === "header_cell") cells.push(position);
  });
  const [first = 0, last = 0] = [cells[0], cells.at(-1)];
  editor.view.dispatch(editor.state.tr.setSelection(CellSelection.create(editor.state.doc, first, last)));
  await expect.element(page.getByRole("toolbar")).not.toBeInTheDocument();
});
