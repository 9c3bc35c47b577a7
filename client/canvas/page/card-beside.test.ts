/*
 * Checks that writeInNearestCard picks the card at the pointer's height and puts the caret into
 * the paragraph there. Two editors are registered under one canvas in the shared registry, and
 * each is aimed at in turn.
 */
import { afterEach, expect, test } from "vitest";
import { currentActionItemsEditors } from "@/client/editor/canvas-editor/current-editors";
import { openEditor } from "@/client/testing/open-editor";
import { writeInNearestCard } from "./card-beside";

const KEYS = ["memo_1/one", "memo_1/two"];

afterEach(() => {
  // The registry outlives a test, and an editor left in it could be picked as the nearest later.
  for (const key of KEYS) currentActionItemsEditors.set(key, null);
});

test("a click beside the cards goes on in the one at its height", async () => {
  const editors = KEYS.map((key) => {
    const editor = openEditor({ content: `First line of ${key}\n\nSecond line` });
    currentActionItemsEditors.set(key, editor);
    return editor;
  });
  for (const editor of editors) {
    const second = editor.view.dom.querySelectorAll("p")[1]?.getBoundingClientRect();
    writeInNearestCard("memo_1", (second?.top ?? 0) + 2);
    // Focus may arrive after the call has returned, so it is awaited before the selection is read.
    await expect.poll(() => editor.isFocused).toBe(true);
    expect(editor.state.selection.$from.parent.textContent).toBe("Second line");
  }
});
