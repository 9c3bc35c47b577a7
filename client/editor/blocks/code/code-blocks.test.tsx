/*
 * Drives real editors in a browser to check code blocks: their colours, the copy button, and when
 * a diagram shows its picture or its code. Each test opens a document from Markdown with a closing
 * paragraph, and the cursor starts there, outside the block under test. Colours and pictures
 * arrive after a delay, so the expectations on them poll.
 */
import type { Editor } from "@tiptap/core";
import { EditorContent } from "@tiptap/react";
import { ySyncPluginKey } from "@tiptap/y-tiptap";
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { codeHighlighter } from "@/client/kit/code/code-highlighter";
import { loadMermaid } from "@/client/kit/drawing/mermaid";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { focusEditor, openEditor } from "@/client/testing/open-editor";

beforeAll(async () => {
  // Loaded up front, so that the time these libraries take does not count against the polls.
  await Promise.all([codeHighlighter.load(), loadMermaid()]);
});

async function show(content: string, { editable = true } = {}) {
  const editor = openEditor({ content: `${content}\n\nend`, editable });
  // With the cursor in the block, a focused editor would show a diagram's code instead of hiding
  // it.
  editor.commands.setTextSelection(editor.state.doc.content.size);
  const screen = await render(
    <TooltipProvider>
      <EditorContent editor={editor} />
    </TooltipProvider>,
  );
  return { editor, screen };
}

const colored = (editor: Editor, kind: string) =>
  Array.from(editor.view.dom.querySelectorAll(`.hljs-${kind}`), (element) => element.textContent);

test("code has the colours of its language, also after others have written in it", async () => {
  const { editor } = await show("```js\nconst a = 1;\n```\n\n```\nconst\n```");
  // The second block also says const but names no language, so one keyword is expected, not two.
  await expect.poll(() => colored(editor, "keyword")).toEqual(["const"]);

  // An edit of somebody else replaces the whole document.
  const { doc, schema, tr } = editor.state;
  // Going through JSON builds new nodes even for unchanged blocks, so tokens remembered by node
  // are not found for them.
  const remote = schema.nodeFromJSON(JSON.parse(JSON.stringify(doc.toJSON()).replace("a = 1", "a = true")));
  editor.view.dispatch(
    tr.replaceWith(0, doc.content.size, remote.content).setMeta(ySyncPluginKey, { isChangeOrigin: true }),
  );
  await expect.poll(() => colored(editor, "literal")).toEqual(["true"]);
  expect(colored(editor, "keyword")).toEqual(["const"]);
});

test("the copy button copies the code as it is by now", async () => {
  const writeText = vi.spyOn(navigator.clipboard, "writeText").mockResolvedValue();
  const { editor, screen } = await show("```\none\n```");
  // The block opens at 0 and its text starts at 1, so 4 is the place behind "one".
  editor.commands.insertContentAt(4, " more");
  await userEvent.click(screen.getByRole("button", { name: "Copy code" }));
  expect(writeText).toHaveBeenCalledWith("one more");
  await expect.element(screen.getByRole("button", { name: "Copied" })).toBeVisible();
});

test("a diagram is shown as its picture, and its code to whoever writes it", async () => {
  const { editor, screen } = await show("```mermaid\n```");
  const code = () => editor.view.dom.querySelector("pre") as HTMLElement;
  await expect.element(screen.getByText("Write Mermaid code to see a diagram")).toBeVisible();
  expect(screen.getByRole("button", { name: "Full screen" }).elements()).toHaveLength(0);
  expect(code().hidden).toBe(true);

  // Position 1 is inside the empty block; focus and selection together bring its code out.
  await focusEditor(editor, 1);
  await expect.poll(() => code().hidden).toBe(false);
  await userEvent.keyboard("graph TD{Enter}A --> B");
  await expect.element(screen.getByRole("button", { name: "Full screen" })).toBeVisible();
  // Leaving the block is enough to hide the code, as the picture was still the chosen view.
  editor.commands.setTextSelection(editor.state.doc.content.size);
  await expect.poll(() => code().hidden).toBe(true);

  await userEvent.click(screen.getByRole("button", { name: "Edit code" }));
  expect(code().hidden).toBe(false);
  await userEvent.click(screen.getByRole("button", { name: "Preview" }));
  expect(code().hidden).toBe(true);
});

test("who can only read a diagram is shown its code, not offered to edit it", async () => {
  const { editor, screen } = await show("```mermaid\ngraph TD\n```");
  await expect.element(screen.getByRole("button", { name: "Edit code" })).toBeVisible();
  // As a canvas whose rights change does it.
  editor.setEditable(false, false);
  // The call above announces no update, so this transaction is what makes the view read the rights
  // again.
  editor.view.dispatch(editor.state.tr.setMeta("editability", false));
  await userEvent.click(screen.getByRole("button", { name: "Show code" }));
  await expect.element(screen.getByText("graph TD")).toBeVisible();
});

test("code that becomes a diagram or ceases to be one changes its looks", async () => {
  const { editor, screen } = await show("```mermaid\ngraph TD\n```");
  const setLanguage = (language: string) =>
    editor.view.dispatch(editor.state.tr.setNodeAttribute(0, "language", language));
  setLanguage("js");
  await expect.element(screen.getByRole("button", { name: "Copy code" })).toBeInTheDocument();
  await expect.element(screen.getByText("graph TD")).toBeVisible();
  setLanguage("mermaid");
  await expect.element(screen.getByRole("button", { name: "Edit code" })).toBeVisible();
  await expect.element(screen.getByText("graph TD")).not.toBeVisible();
});
