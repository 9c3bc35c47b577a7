import { Extension } from "@tiptap/core";
import { Fragment, type Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { yUndoPluginKey } from "@tiptap/y-tiptap";
import { alignLists } from "./align-lists";
import { readStoredText } from "./stored-text";

declare module "@tiptap/core" {
  interface Commands<ReturnType> {
    restoreDocument: {
      /**
       * Lets the text read as in a stored state of the document. It is an edit like any other: only blocks that differ
       * change, and one undo takes it back. Throws when the state can't be read.
       */
      restoreDocument: (state: string) => ReturnType;
    };
  }
}

/**
 * The shared document recognises each piece best when it changes by itself: comments then stay with their words. Of very
 * many pieces each would cost a moment, and they change together.
 */
const FEW_PIECES = 40;

export const restoreDocument = Extension.create({
  name: "restoreDocument",
  addCommands: () => ({
    restoreDocument:
      (stored) =>
      ({ editor, state, tr, dispatch }) => {
        if (!editor.isEditable) return false;
        const text = readStoredText(editor.schema, stored);
        if (!dispatch) return true;
        // From the end, so that the places before stay right.
        const pieces = changedPieces(state.doc, text, 0).reverse();
        // Neither what was typed just before nor what comes right after is undone with it.
        const undoManager = yUndoPluginKey.getState(state)?.undoManager;
        undoManager?.stopCapturing();
        queueMicrotask(() => undoManager?.stopCapturing());
        if (pieces.length > FEW_PIECES) {
          for (const piece of pieces) replacePiece(tr, piece);
          return true;
        }
        for (const piece of pieces) editor.view.dispatch(replacePiece(editor.state.tr, piece));
        tr.setMeta("preventDispatch", true);
        return true;
      },
  }),
});

/** Neighbouring blocks, and those that take their place. */
interface Piece {
  readonly from: number;
  readonly removed: Node[];
  readonly added: Node[];
}

function replacePiece(tr: Transaction, { from, removed, added }: Piece): Transaction {
  const to = removed.reduce((end, { nodeSize }) => end + nodeSize, from);
  return tr.replaceWith(from, to, Fragment.from(added));
}

/** What differs between two nodes of one kind, of which the first has its content at `start`. */
function changedPieces(before: Node, after: Node, start: number): Piece[] {
  const pieces: Piece[] = [];
  let place = start;
  let piece: Piece | undefined;
  for (const { type, element } of alignLists(before.children, after.children, exactKey)) {
    if (type === "unchanged") piece = undefined;
    else {
      if (!piece) {
        piece = { from: place, removed: [], added: [] };
        pieces.push(piece);
      }
      piece[type].push(element);
    }
    if (type !== "added") place += element.nodeSize;
  }
  return pieces.flatMap((changed) => {
    const [old, ...others] = changed.removed;
    const [next, ...more] = changed.added;
    // One list in the place of another: most of its items may be the same.
    const isInside = old && next && others.length + more.length === 0 && old.sameMarkup(next);
    return isInside && !old.isTextblock && !old.isLeaf
      ? changedPieces(old, next, changed.from + 1)
      : [changed];
  });
}

const exactKey = (block: Node) => JSON.stringify(block);
