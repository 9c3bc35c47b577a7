/*
 * Hides the caret just above the visible part of a small scroller, then merges a change made in a
 * second Yjs document, and expects the new words to show up without the scroll position moving.
 */
import { expect, test } from "vitest";
import { applyUpdate, Doc, encodeStateAsUpdate, XmlElement, XmlText } from "yjs";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { sharedText } from "./shared-text";

test("others' words don't lead a reader back to a caret that stands just out of sight", async () => {
  const text = new Doc();
  const editor = openEditor({
    extensions: [
      ...createCanvasEditorExtensions({ disableUndoRedo: true }),
      sharedText.configure({ document: text }),
    ],
  });
  const scroller = editor.view.dom.parentElement;
  if (!scroller) throw new Error("The editor isn't in the page");
  // Under something that belongs to the window too.
  scroller.style.cssText = "height: 300px; margin-top: 100px; overflow-y: auto";
  editor.commands.insertContent("<p>word</p>".repeat(100));
  await focusEditor(editor, "start");
  // The caret is in the first line, so this puts it above the scroller's edge, while the 100px
  // margin leaves it within the window.
  scroller.scrollTop = 60;

  // Starts from the editor's own state, so that the edit merges into the same paragraph.
  const others = new Doc();
  applyUpdate(others, encodeStateAsUpdate(text));
  const line = others.getXmlFragment("default").get(50);
  const words = line instanceof XmlElement ? line.get(0) : undefined;
  if (words instanceof XmlText) words.insert(0, "more ");
  applyUpdate(text, encodeStateAsUpdate(others));
  expect(editor.getText()).toContain("more word");
  expect(scroller.scrollTop).toBe(60);
});
