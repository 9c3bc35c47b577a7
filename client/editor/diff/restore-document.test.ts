/*
 * Runs the `restoreDocument` command in real editors that are bound to Yjs documents. Markdown is
 * written into a shared document, an older text is encoded as a stored state, and after the
 * command the Markdown or the shared pieces themselves are compared. Together the tests cover what
 * others see, undo, the identity of unchanged blocks, and refusal.
 */
import { Collaboration } from "@tiptap/extension-collaboration";
import { prosemirrorToYXmlFragment } from "@tiptap/y-tiptap";
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, type XmlElement } from "yjs";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { openEditor } from "@/client/testing/open-editor";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";

function sharedText(markdown: string): Doc {
  const shared = new Doc();
  // The fragment must be called "default": `readStoredText` looks for the text under that name.
  prosemirrorToYXmlFragment(readDocument("legacy", canvasSchema, markdown), shared.getXmlFragment("default"));
  return shared;
}

function stored(markdown: string): string {
  return btoa(String.fromCharCode(...encodeStateAsUpdate(sharedText(markdown))));
}

function openShared(document: Doc) {
  // Undo comes from Collaboration, which keeps its own history, so the editor's ordinary one is
  // switched off.
  return openEditor({
    extensions: [
      ...createCanvasEditorExtensions({ disableUndoRedo: true, allowTableHeaderCells: true }),
      Collaboration.configure({ document }),
    ],
  });
}

/**
 * The two texts share the heading, "Same" and the item "Who asks?". So few pieces differ that each
 * is dispatched in a transaction of its own.
 */
const NOW = "# Plan\n\nSame\n\n- Who asks?\n- New\n\nThe end";
const BEFORE = "First\n\n# Plan\n\nSame\n\n- Old\n- Who asks?\n\nAn end";

test("an older text comes back for everybody, and one undo takes that back alone", () => {
  const shared = sharedText(NOW);
  const others = new Doc();
  shared.on("update", (update: Uint8Array) => applyUpdate(others, update));
  // The listener hears only of later updates, so what `shared` already holds is copied once.
  // Nothing flows back from `others`.
  applyUpdate(others, encodeStateAsUpdate(shared));
  const ana = openShared(shared);
  const ben = openShared(others);
  // Typed right before the restore, this would fall into the same undo step if the command didn't
  // stop capturing first. The undo below must leave "My " in place.
  ana.commands.insertContentAt(1, "My ");
  ana.commands.restoreDocument(stored(BEFORE));
  expect(getEditorMarkdown(ana)).toBe(BEFORE);
  expect(getEditorMarkdown(ben)).toBe(BEFORE);
  ana.commands.undo();
  expect(getEditorMarkdown(ben)).toBe(NOW.replace("Plan", "My Plan"));
});

test("blocks and items that stay the same aren't written anew, so that comments stay with them", () => {
  const shared = sharedText(NOW);
  const text = shared.getXmlFragment("default");
  const [, same, list] = text.toArray() as XmlElement[];
  const item = list?.get(0);
  openShared(shared).commands.restoreDocument(stored(BEFORE));
  // `toBe` asks for the very same Yjs object. "First" moves "Same" from index 1 to 2 and the list
  // from 2 to 3; "Old" moves the item from 0 to 1.
  expect(text.get(2)).toBe(same);
  expect((text.get(3) as XmlElement).get(1)).toBe(item);
});

test("a state that can't be read changes nothing, nor does anybody who may only read", () => {
  const editor = openShared(sharedText(NOW));
  // The state is read before anything is dispatched, so a throw leaves the document as it was.
  expect(() => editor.commands.restoreDocument("AAEC")).toThrow();
  editor.setEditable(false);
  expect(editor.commands.restoreDocument(stored(BEFORE))).toBe(false);
  expect(getEditorMarkdown(editor)).toBe(NOW);
});
