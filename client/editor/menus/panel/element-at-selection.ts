import type { EditorView } from "@tiptap/pm/view";

/** The element that a document shows where its selection begins; of selected cells, what stands in the first. */
export function elementAtSelection(view: EditorView): Element | null {
  const start = Math.min(...view.state.selection.ranges.map(({ $from }) => $from.pos));
  const node = view.nodeDOM(start) ?? view.domAtPos(start).node;
  return node instanceof Element ? node : node.parentElement;
}
