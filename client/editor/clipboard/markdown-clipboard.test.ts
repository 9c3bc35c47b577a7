/*
 * Checks the markdown clipboard in both directions on an editor with real content. Copying selects
 * a part of the document and compares the text that would go to the clipboard; pasting puts text
 * at a position and reads the whole document back as markdown.
 */
import { expect, test } from "vitest";
import { openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/**
 * Without a start, everything is copied. With a start alone, that text is the whole selection.
 */
function copy(content: string, from?: string, to = from): string {
  const editor = openEditor({ content });
  if (from === undefined || to === undefined) editor.commands.selectAll();
  else {
    const places: number[] = [];
    // Finds the text node by node, so each end must lie within one node, and the last match wins.
    // In "a b **two** c" the node "a b " starts at 1, which puts " b" at 2; "two" starts at 5 and
    // ends at 8.
    editor.state.doc.descendants((node, position) => {
      if (!node.isText || !node.text) return;
      if (node.text.includes(from)) places[0] = position + node.text.indexOf(from);
      if (node.text.includes(to)) places[1] = position + node.text.indexOf(to) + to.length;
    });
    editor.commands.setTextSelection({ from: places[0] ?? 0, to: places[1] ?? 0 });
  }
  return editor.view.serializeForClipboard(editor.state.selection.content()).text;
}

test.each([
  [
    "a heading and a list",
    "# One\n\n- **two**\n- three",
    undefined,
    undefined,
    "# One\n\n- **two**\n- three",
  ],
  ["words of a list's item", "- one two", "two", undefined, "two"],
  ["words with their blanks", "a b **two** c", " b", "two", " b **two**"],
  ["a person", "[@Ana](/users/user_ana)", undefined, undefined, "[@Ana](/users/user_ana)"],
  ["words of a cell", "| one two |\n| --- |", "two", undefined, "two"],
  ["part of some code", "```\na * b * c\n```", "* b *", undefined, "* b *"],
  ["two items", "- one\n- two\n- three", "two", "three", "- two\n- three"],
])("copying %s gives its markdown as text", (_, content, from, to, text) => {
  expect(copy(content, from, to)).toBe(text);
});

const FRONTMATTER = "---\nname: x\n---\n\nText";

// The number is a document position. A paragraph's text starts at 1, so 5 in "one  two" falls
// between its two blanks.
test.each([
  ["a line", "one  two", 5, "**new**", "one **new** two"],
  ["words with their blanks", "onetwo", 4, " *and* ", "one *and* two"],
  ["a blank", "onetwo", 4, " ", "one two"],
  ["blocks", "", 1, "# One\n\n- two", "# One\n\n- two"],
  ["lines", "", 1, "one\ntwo\n- three\n- four", "one\\\ntwo\n\n- three\n- four"],
  ["a rule", "", 1, "---", "***"],
  ["named values at the head", "", 1, FRONTMATTER, FRONTMATTER],
  ["code into code", "```\nab\n```", 2, "*c*", "```\na*c*b\n```"],
])("pasted text is read as markdown: %s", (_, content, position, text, after) => {
  const editor = openEditor({ content });
  editor.commands.setTextSelection(position);
  editor.view.pasteText(text);
  expect(getEditorMarkdown(editor).trim()).toBe(after);
});

test("named values that are pasted further down stay text", () => {
  const editor = openEditor({ content: "one\n\ntwo" });
  // The end of the last paragraph: position 9 in a document of size 10. Its block index is 1, not
  // 0, so the pasted dashes aren't read as a head.
  editor.commands.setTextSelection(editor.state.doc.content.size - 1);
  editor.view.pasteText(FRONTMATTER);
  expect(getEditorMarkdown(editor)).toContain("name: x");
  expect(editor.state.doc.children.map(({ type }) => type.name)).not.toContain("frontmatter");
});
