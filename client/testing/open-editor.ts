import { Editor, type EditorOptions, type FocusPosition } from "@tiptap/core";
import { expect, onTestFinished } from "vitest";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";

/** An editor of a canvas's text in the page, which goes when the test is over. */
export function openEditor(options: Partial<EditorOptions> = {}): Editor {
  const element = document.body.appendChild(document.createElement("div"));
  const editor = new Editor({
    element,
    extensions: createCanvasEditorExtensions({ allowTableHeaderCells: true }),
    editorProps: { attributes: { class: "korvel-markdown" } },
    ...options,
  });
  onTestFinished(() => {
    editor.destroy();
    element.remove();
  });
  return editor;
}

/** The editor takes the focus with the next frame; keys that come earlier go elsewhere. */
export async function focusEditor(editor: Editor, position?: FocusPosition): Promise<void> {
  editor.commands.focus(position);
  // Where it has the focus already, a quick key may lead on before that.
  await new Promise(requestAnimationFrame);
  await expect.poll(() => editor.view.hasFocus()).toBe(true);
}
