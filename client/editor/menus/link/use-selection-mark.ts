import "./selection-mark.css";
import type { Editor } from "@tiptap/core";
import { useEffect } from "react";

const MARK = "text-to-link";

/** Keeps the selected text marked while a field has the focus, and with it the page's own selection. */
export function useSelectionMark(editor: Editor): void {
  useEffect(() => {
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
