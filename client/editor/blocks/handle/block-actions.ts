import type { Editor } from "@tiptap/core";
import { NodeSelection, TextSelection } from "@tiptap/pm/state";
import type { PlacedNode } from "@/client/editor/extensions/followed-node";

/** A transaction that carries it takes the handle away. */
const HIDE_HANDLE = "hideDragHandle";

/** Leaves the text of a block without marks, as plain paragraphs where it can be. */
export function resetTextFormatting(editor: Editor, { node, position }: PlacedNode): void {
  const chain = editor.chain().setNodeSelection(position).unsetAllMarks();
  if (node.type.name === "paragraph") chain.run();
  else chain.setParagraph().run();
}

/** Puts a block on the clipboard as if it had been selected and copied. */
export function copyNodeToClipboard({ state, view }: Editor, { position }: PlacedNode): void {
  const selection = NodeSelection.create(state.doc, position);
  view.dispatch(state.tr.setSelection(selection).setMeta(HIDE_HANDLE, true));
  view.focus();
  // The one way to the editor's own copying.
  document.execCommand("copy");
}

export function duplicateNode({ state, schema, view }: Editor, { node, position }: PlacedNode): void {
  const copy = schema.nodeFromJSON(node.toJSON());
  view.dispatch(state.tr.insert(position + node.nodeSize, copy).setMeta(HIDE_HANDLE, true));
}

export function deleteNode({ state, view }: Editor, { position }: PlacedNode): void {
  const selection = NodeSelection.create(state.doc, position);
  view.dispatch(state.tr.setSelection(selection).deleteSelection().setMeta(HIDE_HANDLE, true));
}

/** Begins a line that asks for a block: below this one, or in it when it is an empty line. */
export function addBlock({ state, schema, view }: Editor, { node, position }: PlacedNode): void {
  const { tr } = state;
  const isEmptyLine = node.type.name === "paragraph" && node.content.size === 0;
  const start = isEmptyLine ? position : position + node.nodeSize;
  if (isEmptyLine) tr.insertText("/", start + 1);
  else tr.insert(start, schema.node("paragraph", null, schema.text("/")));
  view.dispatch(tr.setSelection(TextSelection.create(tr.doc, start + 2)).scrollIntoView());
  view.focus();
}
