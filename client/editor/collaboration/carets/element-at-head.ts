import type { Editor } from "@tiptap/core";

/** The element beside which somebody's caret is marked; none where this editor has no such place. */
export function elementAtHead(editor: Editor, head: number | undefined): Element | null {
  const { state, view } = editor;
  // Another window counts places in its own document: until both are the same, this one may end before.
  const isPlace = Number.isInteger(head) && head !== undefined && head >= 0 && head <= state.doc.content.size;
  if (!isPlace) return null;

  const node = state.doc.nodeAt(head);
  const drawnNode = node && !node.isText && (node.isAtom || node.isLeaf) ? view.nodeDOM(head) : null;
  if (drawnNode instanceof Element) return drawnNode;

  const place = state.doc.resolve(head);
  if (place.depth === 0) return head > 0 ? elementAtHead(editor, head - 1) : view.dom;
  const block = view.nodeDOM(place.before());
  return block instanceof Element ? block : null;
}
