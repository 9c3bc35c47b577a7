/*
 * Presses real keys in an editor drawn by a browser and compares the document afterwards, mostly
 * as Markdown. A helper renders the editor with a button behind it, puts the caret behind given
 * letters and hands back both. Text typed after Tab shows where the caret went: had focus left the
 * editor, it would be missing from the result.
 */
import { EditorContent } from "@tiptap/react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/** A text with the caret behind these letters, and a control behind it to which Tab could lead. */
async function writeBehind(letters: string, content: string) {
  const editor = openEditor({ content });
  const screen = await render(
    <TooltipProvider>
      <EditorContent editor={editor} />
      <button type="button">Next</button>
    </TooltipProvider>,
  );
  let place = 1;
  // Goes through the whole document, so with several hits the last one counts. For the paragraph
  // "a" the text node begins at 1, and 1 + 0 + 1 puts the caret at 2.
  editor.state.doc.descendants((node, position) => {
    if (node.isText && node.text?.includes(letters))
      place = position + node.text.indexOf(letters) + letters.length;
  });
  await focusEditor(editor, place);
  return { editor, next: screen.getByRole("button", { name: "Next" }) };
}

test.each([
  ["text", "a", "{Tab}c", "ac"],
  ["text, backwards", "a", "{Shift>}{Tab}{/Shift}c", "ac"],
  ["a list", "- a\n- b", "{Tab}c", "- a\n  - bc"],
  ["a list's first item", "- a", "{Tab}c", "- ac"],
  ["a list, backwards", "- a\n  - b", "{Shift>}{Tab}{/Shift}c", "- a\n- bc"],
  ["a task", "- [ ] a", "{Tab} b", "- [ ] a b"],
  ["code", "```\na\n```", "{Tab}b", "```\na  b\n```"],
  ["code, backwards", "```\na\n    b\n```", "{Shift>}{Tab}{/Shift}c", "```\na\n  bc\n```"],
])("Tab stays in %s", async (_, before, keys, after) => {
  // Rows with a "b" start behind it, the others behind "a".
  const { editor } = await writeBehind(before.includes("b") ? "b" : "a", before);
  await userEvent.keyboard(keys);
  expect(getEditorMarkdown(editor).trim()).toBe(after);
});

test("Tab moves all selected lines of code, and Shift+Tab takes that back", async () => {
  const { editor } = await writeBehind("a", "```\na\nb\nc\n```");
  // In the code block a stands from 1 to 2, the line break up to 3 and b up to 4. So 2 to 4
  // touches the first two lines and leaves out c.
  editor.commands.setTextSelection({ from: 2, to: 4 });
  await userEvent.keyboard("{Tab}");
  expect(editor.state.doc.firstChild?.textContent).toBe("  a\n  b\nc");
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}");
  expect(editor.state.doc.firstChild?.textContent).toBe("a\nb\nc");
});

test("Escape, then Tab, leaves the text and all controls in it", async () => {
  const toggle = "<details><summary>b</summary>\n\nc\n\n</details>";
  const { next } = await writeBehind("a", `- [ ] a\n\n${toggle}\n\n\`\`\`\nd\n\`\`\``);
  await userEvent.keyboard("{Escape}{Tab}");
  await expect.element(next).toHaveFocus();
});

test("a shortcut ticks the task in which the caret stands, and only that", async () => {
  const { editor } = await writeBehind("b", "- [ ] a\n  - [ ] b\n\nc");
  await userEvent.keyboard("{Control>}{Enter}{/Control}");
  expect(getEditorMarkdown(editor)).toBe("- [ ] a\n  - [x] b\n\nc");
  // Outside a task the same keys break the line, which Markdown shows as a backslash before the d.
  await focusEditor(editor, "end");
  await userEvent.keyboard("{Control>}{Enter}{/Control}d");
  expect(getEditorMarkdown(editor)).toBe("- [ ] a\n  - [x] b\n\nc\\\nd");
});
