/*
 * Checks the table of contents in a real browser, from its empty hint to a list that numbers the
 * headings and scrolls to them.
 */
import { EditorContent } from "@tiptap/react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { openEditor } from "@/client/testing/open-editor";

test("a table of contents follows the headings and leads to them without leaving the page", async () => {
  const editor = openEditor();
  const screen = await render(<EditorContent editor={editor} />);
  editor.commands.insertTableOfContents();
  await expect.element(screen.getByText("Start adding headlines to your document …")).toBeVisible();

  // Sixty paragraphs on either side put Three well away from the top, so reaching it takes a
  // scroll.
  const filler = Array.from({ length: 60 }, () => "<p>x</p>").join("");
  editor.commands.insertContentAt(
    editor.state.doc.content.size,
    `<h2>One</h2><h3>Two</h3><h3></h3>${filler}<h3>Three</h3>${filler}<h1>Four</h1>`,
  );
  const links = screen.getByRole("link");
  // The empty third-level heading gets neither a link nor a number.
  await expect
    .poll(() => links.elements().map((link) => link.textContent))
    .toEqual(["1. One", "2. Two", "3. Three", "4. Four"]);
  expect(editor.storage.tableOfContents.content.map(({ level }) => level)).toEqual([2, 3, 3, 1]);

  // Compared after the click, as following a link could otherwise change the address.
  const address = location.href;
  await userEvent.click(links.nth(2));
  await expect.element(screen.getByRole("heading", { name: "Three" })).toBeInViewport();
  await expect.element(links.nth(2)).toHaveAttribute("aria-current", "location");
  expect(location.href).toBe(address);
});
