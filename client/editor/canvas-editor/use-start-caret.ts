import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { isFocusFreeForPage } from "@/client/core/ui/focus-page";

/**
 * Lets people write at once in a document that turns out to be empty. One with a text opens at its top, without a
 * caret: the first letters would land somewhere in it.
 */
export function useStartCaret(editor: Editor, { isWanted }: { readonly isWanted: boolean }): void {
  useEffect(() => {
    if (!isWanted || !editor.isEmpty || !editor.isEditable || !isFocusFreeForPage()) return;
    editor.commands.setTextSelection(0);
    // The editor's own command waits for the next frame, and somebody may go on elsewhere before that.
    editor.view.focus();
  }, [editor, isWanted]);
}
