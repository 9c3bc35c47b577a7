/*
 * Mirrors the editor's text selection into a single attachment of the store. The hook follows one
 * editor at a time and starts afresh when the editor, canvas, store or enabled flag changes.
 * Editor transactions and the end of a pointer press both lead to the same update, which compares
 * the selection with the stored attachment before writing.
 */
import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { useCurrentContentEditor } from "@/client/editor/canvas-editor/current-editors";
import type { AttachmentStore } from "./attachment-store";
import { canvasSelectionTarget } from "./canvas-selection";

/** Keeps the passage that is selected in the canvas among the attachments. */
export function useCanvasSelection(canvasId: string, store: AttachmentStore, isEnabled: boolean): void {
  const editor = useCurrentContentEditor(canvasId);
  useEffect(() => {
    if (!isEnabled || !editor || editor.isDestroyed) return undefined;
    return followSelection(editor, canvasId, store);
  }, [editor, canvasId, store, isEnabled]);
}

function followSelection(editor: Editor, canvasId: string, store: AttachmentStore): () => void {
  // A passage counts once the pointer lets go of it: while it is dragged out, nothing is read.
  let isPressed = false;

  const update = () => {
    if (isPressed || editor.isDestroyed) return;
    const target = canvasSelectionTarget(editor.state, canvasId);
    const shown = store.get().find(store.isSelection);
    // Most typing selects nothing and has nothing attached, so it ends here without touching the
    // store.
    if (!target && !shown) return;
    // With no target the right side is undefined, which differs from any stored text, so the
    // attachment is then cleared below.
    const isShown =
      shown?.type === "canvas_annotation" && shown.target.selected_text === target?.selected_text;
    if (isShown) return;
    store.setSelection(target && { type: "canvas_annotation", localId: store.selectionId, target });
  };
  const press = ({ button }: PointerEvent) => {
    if (button === PRIMARY_BUTTON) isPressed = true;
  };
  const letGo = () => {
    // The window hears every release, also of presses that began outside the editor; those change
    // nothing.
    if (!isPressed) return;
    isPressed = false;
    update();
  };

  store.collapseSelection = () => {
    // Must come before the selection collapses: the transaction this causes runs update, which
    // does nothing during a press.
    isPressed = false;
    if (editor.isDestroyed || editor.state.selection.empty) return;
    editor.commands.setTextSelection(editor.state.selection.to);
  };

  const { dom } = editor.view;
  const listeners = new AbortController();
  const { signal } = listeners;
  dom.addEventListener("pointerdown", press, { capture: true, signal });
  for (const name of ["pointerup", "pointercancel", "blur"] as const) {
    // Listening on the window catches a drag that ends outside the editor.
    window.addEventListener(name, letGo, { signal });
  }
  editor.on("transaction", update);
  // Picks up a passage that was selected before following began.
  update();

  return () => {
    listeners.abort();
    editor.off("transaction", update);
    store.collapseSelection = () => {};
    store.setSelection(null);
  };
}
