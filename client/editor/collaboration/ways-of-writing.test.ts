/*
 * Types into a browser editor bound to a Yjs document and checks the text that comes out, after
 * composed input as well as after undo and redo. Each test opens an editor on a new document, with
 * text that can't be undone and the caret behind it. Keys then go in through `userEvent`, or as
 * raw DevTools commands where a plain key press can't stand for the input.
 */
import type { Editor } from "@tiptap/core";
import { yUndoPluginKey } from "@tiptap/y-tiptap";
import { expect, test } from "vitest";
import { cdp, userEvent } from "vitest/browser";
import { Doc, type UndoManager } from "yjs";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { sharedText } from "./provider/shared-text";

async function openShared(text: string) {
  const editor = openEditor({
    extensions: [
      ...createCanvasEditorExtensions({ disableUndoRedo: true }),
      sharedText.configure({ document: new Doc() }),
    ],
  });
  editor.commands.insertContent(text);
  // It was there before.
  undoManagerOf(editor)?.clear();
  await focusEditor(editor, "end");
  return editor;
}

function undoManagerOf({ state }: Editor): UndoManager | undefined {
  return yUndoPluginKey.getState(state)?.undoManager;
}

/** Shows each text in turn as what is being composed, then puts the last one in. */
async function compose(...texts: string[]): Promise<void> {
  for (const text of texts) {
    // Keeps the caret behind what is composed so far, counted in UTF-16 units: `にほ` gives 2 and 2.
    const [selectionStart, selectionEnd] = [text.length, text.length];
    await cdp().send("Input.imeSetComposition", { text, selectionStart, selectionEnd });
  }
  await cdp().send("Input.insertText", { text: texts.at(-1) ?? "" });
}

test.each<[string, () => Promise<void>, string]>([
  ["an input method", () => compose("に", "にほ", "日本"), "ab日本c"],
  ["a dead key", () => compose("´", "é"), "abéc"],
  [
    "AltGr",
    async () => {
      const key = { key: "€", code: "KeyE" };
      await cdp().send("Input.dispatchKeyEvent", { ...key, type: "keyDown", text: "€" });
      await cdp().send("Input.dispatchKeyEvent", { ...key, type: "keyUp" });
    },
    "ab€c",
  ],
  ["a selection to type over", () => userEvent.keyboard("{Shift>}{ArrowLeft}{/Shift}x"), "axc"],
])("letters come in by %s, and the next one stands behind them", async (_, write, after) => {
  const editor = await openShared("ab");
  await write();
  await userEvent.keyboard("c");
  expect(editor.getText().trim()).toBe(after);
});

test("what was written is undone piece by piece, and comes back the same way", async () => {
  const editor = await openShared("one");
  const steps: string[] = [];
  // Control goes down in the third entry and stays down until the last, so the bare letters
  // between are shortcuts too. Without `stopCapturing`, words typed in quick succession would
  // merge into one undo step, and the first `z` would take back both.
  for (const keys of [" two", " three", "{Control>}z", "z", "y", "y{/Control}"]) {
    // As after a pause.
    if (keys.startsWith(" ")) undoManagerOf(editor)?.stopCapturing();
    await userEvent.keyboard(keys);
    steps.push(editor.getText().trim());
  }
  expect(steps).toEqual(["one two", "one two three", "one two", "one", "one two", "one two three"]);
});

test("what is undone and done again comes into view, wherever the writer has gone", async () => {
  const editor = await openShared("<p>word</p>".repeat(200));
  await userEvent.keyboard("x");
  for (const key of ["z", "y"]) {
    // Each round starts at the top, with the caret some 200 paragraphs below. Its coordinates
    // count from the window's upper edge, so they pass only if the shortcut itself scrolled down.
    window.scrollTo(0, 0);
    await userEvent.keyboard(`{Control>}${key}{/Control}`);
    const { bottom } = editor.view.coordsAtPos(editor.state.selection.head);
    expect(bottom, key).toBeLessThanOrEqual(window.innerHeight);
  }
});

test("redoing once too often takes nothing back, also with Caps Lock on", async () => {
  const editor = await openShared("one");
  // Nothing has been undone yet, so a redo has nothing to do. Taken for an undo, the shortcut
  // would leave only `one`.
  await userEvent.keyboard(" two");
  // As it comes then: a small letter with Shift.
  await userEvent.keyboard("{Control>}{Shift>}z{/Shift}{/Control}");
  expect(editor.getText().trim()).toBe("one two");
});
