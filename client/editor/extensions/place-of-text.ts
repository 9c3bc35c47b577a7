import type { Editor } from "@tiptap/core";
import type { EditorView } from "@tiptap/pm/view";
import { elementOf, type Place } from "@/client/core/ui/place-in-view";
import { findLetters, tieToLetters } from "@/client/editor/comments/comment-anchor";

interface Stretch {
  readonly from: number;
  readonly to: number;
}

/** Where a stretch of a document is drawn on the page. */
export function textRange(view: EditorView, { from, to }: Stretch): Range {
  const start = view.domAtPos(from, 1);
  const end = view.domAtPos(to, -1);
  const range = new Range();
  range.setStart(start.node, start.offset);
  range.setEnd(end.node, end.offset);
  return range;
}

/** Finds a text on the page, also once its document was drawn anew or written in. */
export function placeOfText(editor: Editor, stretch: Stretch): () => Place | null {
  const letters = tieToLetters(editor.state, stretch);
  return () => {
    const found = editor.isDestroyed ? null : letters ? findLetters(editor.state, letters) : stretch;
    if (!found) return null;
    const range = textRange(editor.view, found);
    // What stands in a closed toggle is shown by the toggle.
    return elementOf(range)?.closest("[hidden]")?.parentElement ?? range;
  };
}
