/*
 * Picks, from the editors registered as current for a canvas, a live one whose document holds the
 * wanted item.
 */
import type { Editor } from "@tiptap/core";
import {
  actionItemsEditorKey,
  currentActionItemsEditors,
  currentContentEditors,
} from "@/client/editor/canvas-editor/current-editors";
import { findActionItemNodeById } from "./find-action-item";

/** The editor of this window that shows an item's card. */
export function findActionItemEditor(canvasId: string, actionItemId: string): Editor | undefined {
  // Order decides: the editor registered for this single item goes before those registered for the
  // whole canvas.
  const shown = [
    currentActionItemsEditors.get(actionItemsEditorKey(canvasId, actionItemId)),
    currentActionItemsEditors.get(canvasId),
    currentContentEditors.get(canvasId),
  ];
  return (
    shown.find((editor) => editor && !editor.isDestroyed && findActionItemNodeById(editor, actionItemId)) ??
    undefined
  );
}
