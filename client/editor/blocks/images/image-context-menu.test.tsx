/*
 * Opens the menu of pictures with a real right click and checks its items, its focus and its
 * closing. Every test begins with the line "one" and a red and a blue picture below it, told apart
 * by their alt texts.
 */
import { EditorContent } from "@tiptap/react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";

/**
 * The picture is held in its own address, so nothing has to be loaded, and each colour gives a
 * different address to compare.
 */
const picture = (color: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="80" height="40"><rect width="80" height="40" fill="${color}"/></svg>`)}`;

async function open({ editable = true } = {}) {
  const editor = openEditor({ editable, content: "one" });
  for (const color of ["red", "blue"]) {
    const attrs = { src: picture(color), alt: color };
    // Inserted at the end each time, which keeps red above blue.
    editor.commands.insertContentAt(editor.state.doc.content.size, { type: "image", attrs });
  }
  await openView(<EditorContent editor={editor} />);
  return {
    editor,
    pictures: () =>
      page
        .getByRole("img")
        .elements()
        .map((image) => image.getAttribute("alt")),
  };
}

const openMenu = (alt: string) => userEvent.click(page.getByRole("img", { name: alt }), { button: "right" });

test("a picture is removed from its menu, also when another one came above meanwhile", async () => {
  const { editor, pictures } = await open();
  await openMenu("blue");
  // Pushes the older pictures down, so a position remembered from the opening would no longer be
  // that of the blue one.
  editor.commands.insertContentAt(0, { type: "image", attrs: { src: picture("green"), alt: "green" } });
  await userEvent.click(page.getByRole("menuitem", { name: "Remove" }));
  await expect.poll(pictures).toEqual(["green", "red"]);
  // The focus was in the menu, and goes back to the text when that closes.
  await expect.poll(() => editor.view.hasFocus()).toBe(true);
});

test("its address is copied as the text has it", async () => {
  const write = vi.spyOn(navigator.clipboard, "writeText").mockResolvedValue();
  await open({ editable: false });
  await openMenu("red");
  expect(
    page
      .getByRole("menuitem")
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(["Copy Image Address", "Download"]);
  // No arrow key is needed: the first item has the focus from the start.
  await userEvent.keyboard("{Enter}");
  expect(write).toHaveBeenCalledWith(picture("red"));
  await expect.element(page.getByRole("menu")).not.toBeInTheDocument();
});

test("a press elsewhere closes the menu, and so does its editor when it goes", async () => {
  const { editor } = await open();
  await openMenu("blue");
  // The second right click replaces the first menu instead of adding one.
  await openMenu("red");
  await expect.poll(() => page.getByRole("menu").elements()).toHaveLength(1);
  await userEvent.click(page.getByText("one"));
  await expect.element(page.getByRole("menu")).not.toBeInTheDocument();
  await openMenu("red");
  editor.destroy();
  await expect.element(page.getByRole("menu")).not.toBeInTheDocument();
});
