import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { lateStyles } from "@/client/core/ui/late-styles";
import { textRange } from "@/client/editor/extensions/place-of-text";
import look from "./selection-mark.css?inline";

const MARK = "text-to-link";
const addLook = lateStyles(look);

/** Keeps the selected text marked while a field has the focus, and with it the page's own selection. */
export function useSelectionMark(editor: Editor): void {
  useEffect(() => {
    addLook();
    CSS.highlights?.set(MARK, new Highlight(textRange(editor.view, editor.state.selection)));
    return () => void CSS.highlights?.delete(MARK);
  }, [editor]);
}
