/*
 * Types into a real editor in the browser and checks the slash list from outside: which options
 * show, which one is selected, and what markdown remains after a choice. Each test opens its own
 * editor through `write`, which also leaves the caret at the end of the content. As the list
 * appears and goes asynchronously, most checks on it wait or poll.
 */
import { EditorContent } from "@tiptap/react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/**
 * `options` is a locator that searches anew at each use, and `text` reads the markdown at the time
 * of the call, so both can be used before and after a change.
 */
async function write(content: string) {
  const editor = openEditor({ content });
  const screen = await render(
    <>
      <EditorContent editor={editor} />
      <button type="button">Elsewhere</button>
    </>,
  );
  await focusEditor(editor, "end");
  const options = screen.getByRole("option");
  return { editor, screen, options, text: () => getEditorMarkdown(editor) };
}

test("a slash offers blocks, and the chosen one takes its place", async () => {
  const { editor, screen, options, text } = await write("");
  await userEvent.keyboard("/");
  await expect.element(options.first()).toHaveAttribute("aria-selected", "true");
  expect(options.elements()).toHaveLength(12);

  // From the first option up wraps to the last. The two steps down then lead over the first to the
  // second.
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(screen.getByRole("option", { selected: true })).toHaveTextContent("Horizontal Rule");
  await userEvent.keyboard("{ArrowDown}{ArrowDown}");
  await expect.element(screen.getByRole("option", { selected: true })).toHaveTextContent("Heading 2");

  // A changed query drops the index chosen with the arrows and selects its own first match.
  await userEvent.keyboard("tab");
  await expect.element(screen.getByRole("option", { selected: true })).toHaveTextContent("Table");
  await userEvent.keyboard("{Enter}");
  expect(text()).toBe("|  |  |  |\n| --- | --- | --- |\n|  |  |  |\n|  |  |  |");
  // Markdown writes the first row as a header row in any case, so only the DOM shows that its
  // cells are ordinary ones.
  expect(editor.view.dom.querySelectorAll("th")).toHaveLength(0);
  await expect.element(options.first()).not.toBeInTheDocument();
});

test("a click chooses as well, and one outside closes the list", async () => {
  const { editor, screen, options, text } = await write("");
  await userEvent.keyboard("/");
  await expect.element(options.first()).toBeVisible();
  screen
    .getByRole("button", { name: "Elsewhere" })
    .element()
    .dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  await expect.element(options.first()).not.toBeInTheDocument();
  await focusEditor(editor);
  // Typing goes on behind the slash that is still in the text, and that opens the list again.
  await userEvent.keyboard("head");
  await userEvent.click(screen.getByRole("option", { name: "Heading 3" }));
  // Lands in the new heading only if the click left the caret in the text.
  await userEvent.keyboard("x");
  expect(text()).toBe("### x");
});

test("Escape closes the list until the next letter, two spaces for good", async () => {
  const { options } = await write("");
  await userEvent.keyboard("/");
  await expect.element(options.first()).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(options.first()).not.toBeInTheDocument();
  await userEvent.keyboard("h");
  await expect.poll(() => options.elements().length).toBe(4);
  await userEvent.keyboard(" ");
  expect(options.elements()).toHaveLength(4);
  // The line is now "/h" with two spaces behind it, which `isCommandLine` refuses.
  await userEvent.keyboard(" ");
  await expect.element(options.first()).not.toBeInTheDocument();
});

test("the list stays at its line when others write above it", async () => {
  const { editor, options } = await write("above\n\n");
  editor.view.dom.style.minHeight = "400px";
  editor.commands.insertContentAt(editor.state.doc.content.size, "<p></p>");
  await focusEditor(editor, "end");
  await userEvent.keyboard("/");
  await expect.element(options.first()).toBeVisible();
  // Measured from the caret's lower edge, so the value stays the same as long as list and line
  // move together.
  const distance = () =>
    options.first().element().getBoundingClientRect().top -
    editor.view.coordsAtPos(editor.state.selection.head).bottom;
  const before = distance();
  editor.view.dispatch(editor.state.tr.insert(0, editor.schema.node("paragraph")));
  await expect.poll(() => Math.abs(distance() - before)).toBeLessThan(2);
});

// In the list item the paragraph lies too deep and in no column; in the other case it begins with
// "x".
test.each(["- x\n- ", "x"])("in %j a slash is a slash", async (content) => {
  const { editor, options } = await write(content);
  await userEvent.keyboard("/");
  // Waits for the slash to arrive. Otherwise the check for no options could pass before anything
  // was typed.
  await expect.poll(() => editor.getText()).toContain("/");
  expect(options.elements()).toHaveLength(0);
});
