import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey, TextSelection, type Transaction } from "@tiptap/pm/state";
import {
  type ProsemirrorBinding,
  relativePositionToAbsolutePosition,
  type SyncPluginState,
  ySyncPluginKey,
} from "@tiptap/y-tiptap";
import {
  createAbsolutePositionFromRelativePosition,
  type Doc,
  getItem,
  type RelativePosition,
  XmlText,
} from "yjs";

/**
 * Keeps the caret between the letters where it stood while somebody else writes in the same block. The binding goes
 * by the block's text, which has just changed: it leaves the caret behind, or moves it to a block that reads alike.
 */
export const steadyCaret = Extension.create({
  name: "steadyCaret",
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("steadyCaret"),
      appendTransaction(_transactions, previous, state) {
        const kept = keptSelection(previous, state);
        if (!kept || kept.eq(state.selection)) return null;
        return withoutUndoBreak(state.tr.setSelection(kept));
      },
    }),
  ],
});

/**
 * The binding takes what follows somebody else's change for the end of what this user was writing, and would undo that
 * letter by letter.
 */
export function withoutUndoBreak(transaction: Transaction): Transaction {
  return transaction.setMeta(ySyncPluginKey, { addToHistory: true });
}

/** The selection from before somebody else's change, as long as the text that it stands in is still there. */
function keptSelection(previous: EditorState, state: EditorState): TextSelection | undefined {
  const shared: SyncPluginState | undefined = ySyncPluginKey.getState(state);
  if (!shared?.isChangeOrigin || shared.isUndoRedoOperation) return undefined;
  const before = shared.binding.beforeTransactionSelection;
  if (before?.type !== "text") return undefined;
  const find = (position: RelativePosition | null, place: number | undefined) => {
    const inText = placeInText(shared.binding, position);
    if (!position || !isLetterGone(shared.binding.doc, position)) return inText;
    return placeInSameWords(previous.doc, state.doc, place) ?? inText;
  };
  const anchor = find(before.anchor, before.absAnchor);
  const head = find(before.head, before.absHead);
  if (anchor === undefined || head === undefined) return undefined;
  return TextSelection.create(state.doc, anchor, head);
}

function placeInText(binding: ProsemirrorBinding, position: RelativePosition | null): number | undefined {
  if (!position) return undefined;
  const { doc, type, mapping } = binding;
  const text = createAbsolutePositionFromRelativePosition(position, doc)?.type;
  const isThere = text instanceof XmlText && text._item?.deleted === false;
  return (isThere && relativePositionToAbsolutePosition(doc, type, position, mapping)) || undefined;
}

function isLetterGone({ store }: Doc, { item }: RelativePosition): boolean {
  return item !== null && getItem(store, item).deleted;
}

/** A block that became one of another kind is a new one to the shared document. It still stands where it stood. */
function placeInSameWords(previous: Node, doc: Node, place: number | undefined): number | undefined {
  if (place === undefined || place > doc.content.size) return undefined;
  const [before, now] = [previous.resolve(place).parent, doc.resolve(place).parent];
  const isSame = now.isTextblock && now.content.size > 0 && now.textContent === before.textContent;
  return isSame ? place : undefined;
}
