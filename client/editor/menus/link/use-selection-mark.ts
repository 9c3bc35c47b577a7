import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { lateStyles } from "@/client/core/ui/late-styles";
import look from "./selection-mark.css?inline";

const MARK = "text-to-link";
const addLook = lateStyles(look);

/** Keeps the selected text marked while a field has the focus, and with it the page's own selection. */
export function useSelectionMark(editor: Editor): void {
  useEffect(() => {
    addLook();
    const { view, state } = editor;
    const start = view.domAtPos(state.selection.from);
    const end = view.domAtPos(state.selection.to);
    const range = new Range();
    range.setStart(start.node, start.offset);
    range.setEnd(end.node, end.offset);
    CSS.highlights?.set(MARK, new Highlight(range));
    return () => void CSS.highlights?.delete(MARK);
  }, [editor]);
}
