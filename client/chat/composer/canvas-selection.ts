import type { Node } from "@tiptap/pm/model";
import type { EditorState } from "@tiptap/pm/state";
import type { AnnotationTarget } from "@/api/types";
import { cutSelectedText, MAX_SELECTED_CHARACTERS } from "./selected-text";

/** Stands between the blocks of a document in the text that is quoted from it. */
const BLOCK_SEPARATOR = "\n";

/** The selected passage of a canvas as a message refers to it; nothing when no text is selected. */
export function canvasSelectionTarget(
  { doc, selection }: Pick<EditorState, "doc" | "selection">,
  canvasId: string,
): AnnotationTarget | null {
  if (selection.empty) return null;
  // Each selected cell of a table is a passage of its own; the last one comes first.
  const ranges = selection.ranges.toSorted((one, other) => one.$from.pos - other.$from.pos);
  const passages = ranges.map(({ $from, $to }) => beginningOf(doc, $from.pos, $to.pos));
  const text = passages.join(BLOCK_SEPARATOR);
  if (text.trim() === "") return null;
  return {
    type: "canvas_selection",
    canvas_id: canvasId,
    selected_text: cutSelectedText(text),
    selected_text_truncated: text.length > MAX_SELECTED_CHARACTERS,
  };
}

/** A whole long document may be selected: what goes far beyond the limit isn't read. */
function beginningOf(doc: Node, from: number, to: number): string {
  let end = Math.min(to, from + MAX_SELECTED_CHARACTERS + 1);
  let text = doc.textBetween(from, end, BLOCK_SEPARATOR);
  while (end < to && text.length <= MAX_SELECTED_CHARACTERS) {
    end = Math.min(to, from + 2 * (end - from));
    text = doc.textBetween(from, end, BLOCK_SEPARATOR);
  }
  return text;
}
