import { focusShownComposer } from "@/client/chat/composer/composer-focus";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";

/**
 * Lets whoever has written a canvas's title write on: in its text, if the caret stands in sight there, or in the chat
 * where that is all there is to see. False if there is neither.
 */
export function writeOn(canvasId: string): boolean {
  const editor = currentContentEditors.get(canvasId);
  if (!editor || editor.isDestroyed || !editor.view.dom.checkVisibility()) return focusShownComposer();
  const { view, isEditable } = editor;
  const { left, bottom } = view.coordsAtPos(view.state.selection.to);
  if (!isEditable || !view.dom.contains(document.elementFromPoint(left, bottom - 1))) return false;
  // The next letter would take the place of what is selected.
  editor.commands.setTextSelection(view.state.selection.to);
  view.focus();
  return true;
}
