import type { Extensions } from "@tiptap/core";
import { Placeholder } from "@tiptap/extensions";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import type { MarkdownEngine } from "@/shared/document/markdown/engines";

/** Extensions for a whole page of text: a field has no commands and no handles, and Tab leads on to the next one. */
const PAGE_ONLY = new Set(["slashCommand", "tabInText", "blockHandle"]);

/**
 * All that a canvas can hold, so that a text which comes from one goes back whole. What the field has no control for
 * can be read and removed.
 */
export function createSimpleMarkdownExtensions(
  markdownEngine: MarkdownEngine,
  placeholder: string,
): Extensions {
  return [
    ...createCanvasEditorExtensions({ markdownEngine, allowTableHeaderCells: true }).filter(
      ({ name }) => !PAGE_ONLY.has(name),
    ),
    Placeholder.configure({
      placeholder: ({ editor }) => (editor.isEmpty ? placeholder : ""),
      emptyEditorClass: "simple-editor-empty",
      showOnlyCurrent: false,
    }),
  ];
}
