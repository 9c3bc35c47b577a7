/*
 * Tries the handle's controls in a real browser, with a real editor and a pointer that hovers and
 * clicks. The shared `open` draws the editor together with the menu, and its `choose` goes the
 * whole way from hovering over words to clicking an item. Results are compared as markdown, so a
 * test sees what the document has become and not how it is drawn.
 */
import { EditorContent } from "@tiptap/react";
import { ySyncPluginKey } from "@tiptap/y-tiptap";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { ContentItemMenu } from "./content-item-menu";

async function open(content: string) {
  // Wide enough for the plus, which is hidden in narrow windows.
  await page.viewport(900, 600);
  const editor = openEditor({ content });
  await openView(
    <div className="relative pl-16">
      <EditorContent editor={editor} />
      <ContentItemMenu editor={editor} />
    </div>,
  );
  const text = page.getByRole("textbox");
  return {
    editor,
    markdown: () => getEditorMarkdown(editor).trim(),
    /** Does it in the menu of the block that holds the words. */
    async choose(words: string, item: string) {
      // The hover comes first: it brings the handle, on which the button stands, beside this
      // block.
      await userEvent.hover(text.getByText(words));
      await userEvent.click(page.getByRole("button", { name: "Block menu" }));
      await userEvent.click(page.getByRole("menuitem", { name: item }));
    },
  };
}

const TEXT = "# One **bold**\n\n- two\n- three\n\nfour";

// The copied list comes back with `*`: with the same marker, markdown would read the two
// neighbours as one list.
test.each([
  ["Clear formatting", "One", "One bold\n\n- two\n- three\n\nfour"],
  ["Duplicate", "two", "# One **bold**\n\n- two\n- three\n\n* two\n* three\n\nfour"],
  ["Delete", "two", "# One **bold**\n\nfour"],
])("%s works on the whole block beside the handle", async (item, words, after) => {
  const { markdown, choose } = await open(TEXT);
  await choose(words, item);
  await expect.poll(markdown).toBe(after);
});

test.each([
  ["below a heading", "# One", "One", "# One\n\n/"],
  ["in an empty line", "\n\n# One", "", "/\n\n# One"],
])("the plus asks for a block %s", async (_, content, words, after) => {
  const { editor, markdown } = await open(content);
  // Blank lines at the start of markdown make no paragraph, so the empty line is put in by hand.
  if (!words) editor.commands.insertContentAt(0, { type: "paragraph" });
  await userEvent.hover(words ? page.getByText(words) : page.getByRole("paragraph").first());
  await userEvent.click(page.getByRole("button", { name: "Add a block" }));
  await expect.element(page.getByRole("listbox", { name: "Blocks" })).toBeVisible();
  expect(markdown()).toBe(after);
});

test("what others write above an open menu changes nothing about what it works on", async () => {
  const { editor, markdown } = await open("one\n\ntwo\n\nthree");
  await userEvent.hover(page.getByText("two"));
  await userEvent.click(page.getByRole("button", { name: "Block menu" }));
  const { state, schema } = editor;
  // "two" begins at 5. The new paragraph takes 6 positions, so it then begins at 11, and a number
  // kept from the opening would point elsewhere.
  const above = schema.node("paragraph", null, schema.text("zero"));
  // Their edits come as a replacement of the whole document.
  const theirs = state.tr.replaceWith(0, state.doc.content.size, [above, ...state.doc.children]);
  editor.view.dispatch(theirs.setMeta(ySyncPluginKey, { isChangeOrigin: true }));
  await userEvent.click(page.getByRole("menuitem", { name: "Delete" }));
  await expect.poll(markdown).toBe("zero\n\none\n\nthree");
});

test("who may only read gets no handle", async () => {
  const { editor } = await open("one");
  await userEvent.hover(page.getByText("one"));
  await expect.element(page.getByRole("button", { name: "Block menu" })).toBeVisible();
  // The menu is drawn at first, so this shows that it goes when the right to write is lost.
  editor.setEditable(false);
  await expect.element(page.getByRole("button", { name: "Block menu" })).not.toBeInTheDocument();
});
