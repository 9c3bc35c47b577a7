/*
 * Checks the search in three layers: the commands and storage of a single editor, the painting
 * through the browser's highlights, and the bar with real keys. For the bar, editors are entered
 * in shared maps under a canvas id, the same one that the bar is given. What is drawn later is
 * polled for.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import {
  currentActionItemsEditors,
  currentContentEditors,
} from "@/client/editor/canvas-editor/current-editors";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { FindInCanvasBar } from "./find-in-canvas-bar";

// Two rows turn on exact positions. "İ" becomes two code units in lower case, so in a plainly
// lowered "İİ x" the x would move from 3 to 5. After a match the search goes on behind it: "aa" is
// found in "aaaa" at 0 and 2, not at 1.
test.each([
  ["whatever the case", "Plan and plan", "PLAN", ["Plan", "plan"]],
  ["across formatting", "the la**unch** plan", "launch", ["launch"]],
  ["not across blocks", "one\n\ntwo", "onetwo", []],
  ["behind letters that grow in lower case", "İİ x", "x", ["x"]],
  ["without overlaps", "aaaa", "aa", ["aa", "aa"]],
])("finds words %s", (_, content, term, found) => {
  const editor = openEditor({ content });
  editor.commands.setSearchTerm(term);
  const { matchPositions, matchCount } = editor.storage.findInCanvas;
  expect(matchPositions.map(({ from, to }) => editor.state.doc.textBetween(from, to))).toEqual(found);
  expect(matchCount).toBe(found.length);
});

test("the current match stays the same while somebody writes above it", () => {
  const editor = openEditor({ content: "a one\n\na two" });
  editor.commands.setSearchTerm("a");
  editor.commands.goToNextMatch();
  // The matches stand at 1 and 8, and the second is current. Six new letters move it to 14, behind
  // those at 1 and 7, so its index goes from 1 to 2.
  editor.commands.insertContentAt(1, "a new ");
  const { matchCount, currentIndex } = editor.storage.findInCanvas;
  expect([matchCount, currentIndex]).toEqual([3, 2]);
});

test("what is found is painted where it is in view, without an element for it", async () => {
  const editor = openEditor({ content: Array.from({ length: 500 }, () => "one e").join("\n\n") });
  const markup = editor.view.dom.innerHTML;
  editor.commands.setSearchTerm("one");
  await expect.poll(() => CSS.highlights.get("current-found-text")?.size).toBe(1);
  const painted = CSS.highlights.get("found-text")?.size ?? 0;
  expect(painted).toBeGreaterThan(5);
  // The bounds leave room for windows of other heights. Fewer than 200 of 500 shows that matches
  // out of view aren't painted.
  expect(painted).toBeLessThan(200);
  expect(editor.view.dom.innerHTML).toBe(markup);
  editor.commands.clearSearch();
  await expect.poll(() => CSS.highlights.get("found-text")?.size).toBe(0);
});

test("one search goes through the text and the action items of a canvas, round and round", async () => {
  const text = openEditor({ content: "ship it, ship" });
  const items = openEditor({ content: "to ship" });
  currentContentEditors.set("memo_1", text);
  currentActionItemsEditors.set("memo_1", items);
  await openView(<FindInCanvasBar canvasId="memo_1" />);
  const field = page.getByPlaceholder("Find in document...");
  const counter = page.getByRole("status");

  await userEvent.keyboard("{Control>}f{/Control}");
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard("ship");
  // Two matches are in the text and one in the action items. The steps below go past the last to
  // the first, and back again.
  await expect.element(counter).toHaveTextContent("1 of 3");
  for (const [keys, position] of [
    ["{Enter}", "2 of 3"],
    ["{Enter}", "3 of 3"],
    ["{Enter}", "1 of 3"],
    ["{Shift>}{Enter}{/Shift}", "3 of 3"],
  ] as const) {
    await userEvent.keyboard(keys);
    await expect.element(counter).toHaveTextContent(position);
  }

  // Pressed again, the shortcut selects the term, so that the next letters replace it.
  await userEvent.keyboard("{Control>}f{/Control}");
  await expect.poll(() => getSelection()?.toString()).toBe("ship");
  await userEvent.keyboard("to s");
  await expect.element(counter).toHaveTextContent("1 of 1");
  await userEvent.keyboard("x");
  await expect.element(counter).toHaveTextContent("No results");
  await expect.element(page.getByRole("button", { name: "Next match" })).toBeDisabled();
  await userEvent.keyboard("{Escape}");
  await expect.element(field).not.toBeInTheDocument();
  expect(text.storage.findInCanvas.searchTerm).toBe("");
  // The maps outlive the test, so its editors are taken out again.
  currentContentEditors.set("memo_1", null);
  currentActionItemsEditors.set("memo_1", null);
});

test.each([
  ["to which the search has led", "{Enter}{Escape}", "ship one, sail two"],
  ["where the caret was, when it has led nowhere", "{Escape}", "sailship one, ship two"],
])("what is typed right after a search stands %s", async (_, keys, written) => {
  const text = openEditor({ content: "ship one, ship two" });
  currentContentEditors.set("memo_3", text);
  await openView(<FindInCanvasBar canvasId="memo_3" />);
  // The caret must be in the text before the bar opens: focus returns there when no match was
  // stepped to.
  text.commands.focus("start");
  await expect.poll(() => text.isFocused).toBe(true);
  await userEvent.keyboard("{Control>}f{/Control}");
  await expect.element(page.getByPlaceholder("Find in document...")).toHaveFocus();
  await userEvent.keyboard("ship");
  // Enter steps from the first match to the second and Escape leaves that selected, so "sail"
  // replaces it. With Escape alone, "sail" goes in at the start.
  await userEvent.keyboard(`${keys}sail`);
  expect(text.getText().trim()).toBe(written);
});

test("a search that begins while the action items load goes on in them", async () => {
  const [text, items] = [openEditor({ content: "Nothing here" }), openEditor()];
  currentContentEditors.set("memo_2", text);
  currentActionItemsEditors.set("memo_2", items);
  await openView(<FindInCanvasBar canvasId="memo_2" />);
  const counter = page.getByRole("status");
  await userEvent.keyboard("{Control>}f{/Control}");
  await expect.element(page.getByPlaceholder("Find in document...")).toHaveFocus();
  await userEvent.keyboard("ship");
  await expect.element(counter).toHaveTextContent("No results");
  // New content fires the editor's "update", on which the open bar reads the matches again without
  // another letter typed.
  items.commands.setContent("ship it, ship");
  await expect.element(counter).toHaveTextContent("1 of 2");
  await userEvent.keyboard("{Enter}");
  await expect.element(counter).toHaveTextContent("2 of 2");
  currentContentEditors.set("memo_2", null);
  currentActionItemsEditors.set("memo_2", null);
});
