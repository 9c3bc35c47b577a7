/*
 * Types through a new, open toggle to check that Enter alone leads in and out.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

test("a new toggle is written and left with Enter alone", async () => {
  const editor = openEditor();
  editor.chain().setDetails().updateAttributes("details", { open: true }).run();
  await focusEditor(editor);
  // The first Enter moves into the empty line already there, the second adds one, and the third
  // leaves from it.
  await userEvent.keyboard("title{Enter}inside{Enter}{Enter}below");
  expect(getEditorMarkdown(editor)).toBe(
    "<details open>\n<summary>title</summary>\n\ninside\n\n</details>\n\nbelow",
  );
});
