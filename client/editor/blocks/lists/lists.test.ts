/*
 * Runs list commands, typed tasks and pasted word processor markup through an open editor and
 * compares the markdown that results. A nested list must keep its own kind when the list around it
 * changes.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

test.each([
  ["toggleOrderedList", "- a\n  - b\n- c\n\nd", "1. a\n   - b\n2. c\n3. d"],
  ["toggleBulletList", "# a\n\n1. b\n   1. c", "- a\n- b\n  1. c"],
  ["toggleTaskList", "- a\n  - b\n\nc", "- [ ] a\n  - b\n- [ ] c"],
] as const)(
  "%s makes one list of a list and lines around it, and keeps its levels",
  (command, before, after) => {
    const editor = openEditor({ content: before });
    editor.chain().selectAll()[command]().run();
    expect(getEditorMarkdown(editor)).toBe(after);
  },
);

test.each([
  ["a new list", "", 1, "- [[ ] b{Enter}c", "- [ ] b\n- [ ] c"],
  ["the middle of a list", "- a\n- b\n- c", 8, "[[x] ", "- a\n\n* [x] b\n\n- c"],
])("a task can be typed as markdown has it, in %s", async (_, before, position, keys, after) => {
  const editor = openEditor({ content: before });
  // Position 8 is right before "b": the first item ends at 6, then an item and a paragraph open.
  // In the keys, "[[" types a single "[".
  await focusEditor(editor, position);
  await userEvent.keyboard(keys);
  expect(getEditorMarkdown(editor)).toBe(after);
});

/**
 * One list line as a word processor writes it: the level is in the style, and the marker is a span
 * of its own that must not end up in the text.
 */
const item = (level: number, marker: string, words: string) =>
  `<p class=MsoListParagraph style='mso-list:l0 level${level} lfo1'><![if !supportLists]><span
  style='mso-list:Ignore'>${marker}<span>&nbsp;&nbsp;</span></span><![endif]><b>${words}</b></p>`;

// "o" has no dot or bracket after it and so makes a bullet, while "a)" counts as a number.
test.each([
  ["levels", [item(1, "·", "a"), item(2, "o", "b"), item(1, "·", "c")], "- **a**\n  - **b**\n- **c**"],
  ["numbers", [item(1, "1.", "a"), item(2, "a)", "b")], "1. **a**\n   1. **b**"],
  ["two lists", [item(1, "·", "a"), "<p>x</p>", item(1, "·", "b")], "- **a**\n\nx\n\n- **b**"],
  ["a list that begins further in", [item(2, "·", "a")], "- **a**"],
])("a list pasted from a word processor is one: %s", (_, lines, after) => {
  const editor = openEditor({});
  editor.view.pasteHTML(`<html><body>${lines.join("\n")}</body></html>`);
  expect(getEditorMarkdown(editor)).toBe(after);
});
