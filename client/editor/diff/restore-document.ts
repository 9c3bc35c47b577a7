import { Extension } from "@tiptap/core";
import { Fragment, type Node } from "@tiptap/pm/model";
import type { Transaction } from "@tiptap/pm/state";
import { yUndoPluginKey } from "@tiptap/y-tiptap";
import { REPLACES_FRONTMATTER } from "@/shared/document/schema/frontmatter";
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
  return tr.replaceWith(from, to, Fragment.from(added)).setMeta(REPLACES_FRONTMATTER, true);
}

/** The pieces that differ between two nodes of one kind, of which the first has its content at `start`. */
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
  return pieces.flatMap(inPairs);
}

/** Lays what was removed and what was added beside each other from both ends, as long as they are of one kind. */
function inPairs({ from, removed, added }: Piece): Piece[] {
  const shorter = Math.min(removed.length, added.length);
  let start = 0;
  while (start < shorter && removed[start]?.type === added[start]?.type) start++;
  let end = 0;
  while (end < shorter - start && removed.at(-1 - end)?.type === added.at(-1 - end)?.type) end++;

  const pieces: Piece[] = [];
  let place = from;
  const addPairs = (before: readonly Node[], after: readonly Node[]) => {
    for (const [index, old] of before.entries()) {
      pieces.push(...pairPieces(old, after[index] as Node, place));
      place += old.nodeSize;
    }
  };
  addPairs(removed.slice(0, start), added);
  const [rest, newRest] = [removed, added].map((nodes) => nodes.slice(start, nodes.length - end)) as [
    Node[],
    Node[],
  ];
  if (rest.length + newRest.length > 0) pieces.push({ from: place, removed: rest, added: newRest });
  for (const { nodeSize } of rest) place += nodeSize;
  addPairs(removed.slice(removed.length - end), added.slice(added.length - end));
  return pieces;
}

/** The pieces that differ between a block and the one in its place. Of two lists most items may be the same. */
function pairPieces(old: Node, next: Node, from: number): Piece[] {
  const isWhole = old.isTextblock || old.isLeaf || !old.sameMarkup(next);
  return isWhole ? [{ from, removed: [old], added: [next] }] : changedPieces(old, next, from + 1);
}

const exactKey = (block: Node) => JSON.stringify(block);
