/*
 * Pins down what compactAccessibilityTree cuts from the text of a window and what it has to leave
 * alone. Single lines come first, then menu bars, then a whole window as the drawn desktop writes
 * it, and last a very long text made to be slow to search.
 */
import { expect, test } from "vitest";
import { notes } from "@/host/computer-use/driver/drawn-desktop/apps/notes";
import { readDesktop } from "@/host/computer-use/driver/drawn-desktop/desktop-data";
import { windowTree } from "@/host/computer-use/driver/drawn-desktop/window-text";
import { compactAccessibilityTree } from "./compact-accessibility-tree";

const compact = (text: string, collapseMenuBar = true) => compactAccessibilityTree(text, { collapseMenuBar });

// Of the actions press stays, while show_menu and raise go, and brackets left empty go with them.
// An id is dropped where a name or a value tells the element apart, and stays on the bare text
// area and the group. In the last row the brackets belong to the quoted name, so nothing is cut.
test.each([
  [
    "- [1] text area [id=note-text actions=[press, show_menu]]",
    "- [1] text area [id=note-text actions=[press]]",
  ],
  [
    '- [1] button "New" [id=new help="Start \\"one\\"]" actions=[press]]',
    '- [1] button "New" [help="Start \\"one\\"]" actions=[press]]',
  ],
  ["- [1] text area (Bread) [id=note-text actions=[show_menu]]", "- [1] text area (Bread)"],
  ["- [2] group [id=side bar]", "- [2] group [id=side bar]"],
  ['- window "Notes" [actions=[raise]]', '- window "Notes"'],
  ['- [3] row "Call [actions=[raise]]"', '- [3] row "Call [actions=[raise]]"'],
])("%s is shortened", (line, expected) => {
  expect(compact(line)).toBe(expected);
});

test("menus keep their names, and the assistant learns how much is in them", () => {
  // The first bar has two lines below its menus, "New" and "Note", hence the 2 in the note. The
  // second has none and gets no note. The text after the blank line is indented like a menu's
  // content but has to stay.
  const text = `- menu bar
  - menu "File"
    - menu item "New"
      - menu item "Note"
  - menu "Edit"
- menu bar
  - menu "Help"

    - text "Below"`;
  expect(compact(text)).toBe(`- menu bar
  - menu "File"
  - menu "Edit"
  (2 menu lines omitted; use query or invoke_menu for a menu item)
- menu bar
  - menu "Help"

    - text "Below"`);
  expect(compact(text, false)).toBe(text);
});

test("what the desktop's driver writes of a window gets shorter and loses no element", () => {
  const data = readDesktop("/nowhere");
  // Elements are numbered from 1, which gives the [1] to [5] expected below.
  const elements = notes.elements(data).map((element, index) => ({ index: index + 1, element }));
  expect(compact(windowTree(notes, data, elements))).toBe(`- window "Notes"
  - [1] button "New Note" [help="Start an empty note" actions=[press]]
  - [2] row "Shopping" selected [actions=[press]]
  - [3] row "Garden" [actions=[press]]
  - [4] row "Reading list" [actions=[press]]
  - [5] text area (Shopping\\nBread, lemons, coffee) [actions=[press]]
- menu bar
  - menu "File"
  (2 menu lines omitted; use query or invoke_menu for a menu item)`);
});

test("a crafted text doesn't hold the host up", () => {
  // Tried anew from each of its beginnings, this would take hours.
  const crafted = `- text "${' [id=a [help="b actions=['.repeat(200_000)}`;
  // None of the brackets is closed, so nothing may be cut. Comparing to a boolean keeps a failure
  // from printing some 5,000,000 characters.
  expect(compact(crafted) === crafted).toBe(true);
});
