import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { TEXT_FIELDS } from "@/client/core/ui/text-fields";

/**
 * Lets people write at once in a document that turns out to be empty. One with a text opens at its top, without a
 * caret: the first letters would land somewhere in it.
 */
export function useStartCaret(editor: Editor, { isWanted }: { readonly isWanted: boolean }): void {
  useEffect(() => {
    const isWritingElsewhere = document.activeElement?.matches(TEXT_FIELDS);
    if (isWanted && editor.isEmpty && editor.isEditable && !isWritingElsewhere)
      editor.commands.focus("start");
  }, [editor, isWanted]);
}
