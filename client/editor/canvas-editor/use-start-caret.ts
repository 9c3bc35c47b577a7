import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { isWriting } from "@/client/core/ui/text-fields";

/**
 * Lets people write at once in a document that turns out to be empty. One with a text opens at its top, without a
 * caret: the first letters would land somewhere in it.
 */
export function useStartCaret(editor: Editor, { isWanted }: { readonly isWanted: boolean }): void {
  useEffect(() => {
    if (isWanted && editor.isEmpty && editor.isEditable && !isWriting()) editor.commands.focus("start");
  }, [editor, isWanted]);
}
