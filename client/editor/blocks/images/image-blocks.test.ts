/*
 * Types an image as markdown, key by key, and checks where the text after it lands.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

const IMAGE = "![flow](https://example.com/flow.png)";

test.each([
  ["an empty line", "\n\n# Head", `${IMAGE}\n\nnext\n\n# Head`],
  ["the end of a line", "See\n\n# Head", `See\n\n${IMAGE}\n\nnext\n\n# Head`],
])("one goes on writing below an image that was typed at %s", async (_, before, after) => {
  const editor = openEditor({ content: before });
  if (!before.startsWith("See")) editor.commands.insertContentAt(0, { type: "paragraph" });
  // The end of the first line, inside it: 4 for "See", 1 for an empty paragraph.
  await focusEditor(editor, (editor.state.doc.firstChild?.nodeSize ?? 0) - 1);
  // `[[` types one bracket, as a single one would begin a key's name.
  await userEvent.keyboard(`${before.startsWith("See") ? " " : ""}${IMAGE.replace("[", "[[")}next`);
  expect(getEditorMarkdown(editor)).toBe(after);
});
