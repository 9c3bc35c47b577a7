import { type Editor, Extension } from "@tiptap/core";
import type { Node, ResolvedPos } from "@tiptap/pm/model";
import { type EditorState, Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { canJoin, Mapping } from "@tiptap/pm/transform";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";

interface Range {
  readonly from: number;
  readonly to: number;
}

/**
 * Makes one list of two that an edit has made neighbours, as when the paragraph between them is deleted. Lists that
 * stood side by side before stay apart, and what others write is left as they wrote it.
 */
export const joinAdjacentLists = Extension.create({
  name: "joinAdjacentLists",
  priority: 101,
  addKeyboardShortcuts() {
    return { Backspace: () => joinWithListAbove(this.editor) };
  },
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("joinAdjacentLists"),
      appendTransaction(transactions, before, after) {
        const changes = transactions.filter((transaction) => transaction.docChanged);
        if (changes.length === 0 || changes.some(isFromSharedDocument)) return null;
        const joined = joinNewNeighbours(changes, before, after);
        return joined.docChanged ? joined : null;
      },
    }),
  ],
});

function areJoinable(first: Node | null | undefined, second: Node | null | undefined): boolean {
  return (
    first != null &&
    second != null &&
    first.type === second.type &&
    first.type.isInGroup("list") &&
    first.attrs.type === second.attrs.type
  );
}

function joinNewNeighbours(
  changes: readonly Transaction[],
  before: EditorState,
  { doc, tr }: EditorState,
): Transaction {
  const mapping = new Mapping(changes.flatMap((transaction) => transaction.mapping.maps));
  const positions = new Set(changedRanges(mapping).flatMap((range) => listBorders(doc, range)));
  const toOld = mapping.invert();
  // From the end, so that a join leaves the earlier positions where they are.
  for (const position of [...positions].sort((a, b) => b - a)) {
    const isNew = !wereNeighbours(before.doc, toOld, doc.resolve(position));
    if (isNew && canJoin(tr.doc, position)) tr.join(position);
  }
  return tr;
}

/** The ranges of the new document that the steps wrote. */
function changedRanges({ maps }: Mapping): Range[] {
  let ranges: Range[] = [];
  for (const map of maps) {
    ranges = ranges.map(({ from, to }) => ({ from: map.map(from, -1), to: map.map(to, 1) }));
    map.forEach((_oldStart, _oldEnd, from, to) => {
      ranges.push({ from, to });
    });
  }
  return ranges;
}

/** The places in and right around a range at which a list ends and one like it begins. */
function listBorders(doc: Node, { from, to }: Range): number[] {
  const $from = doc.resolve(from);
  const $to = doc.resolve(to);
  const borders: number[] = [];
  for (let depth = 0; depth <= $from.sharedDepth(to); depth++) {
    const parent = $from.node(depth);
    const last = Math.min($to.indexAfter(depth), parent.childCount - 1);
    for (let index = Math.max(1, $from.index(depth)); index <= last; index++) {
      const isBorder = areJoinable(parent.child(index - 1), parent.child(index));
      if (isBorder) borders.push($from.posAtIndex(index, depth));
    }
  }
  return borders;
}

/** Whether two lists, now side by side, are the same two lists that were already so before the edit. */
function wereNeighbours(oldDoc: Node, toOld: Mapping, $border: ResolvedPos): boolean {
  const $end = oldDoc.resolve(toOld.map($border.pos - 1, -1));
  const $start = oldDoc.resolve(toOld.map($border.pos + 1, 1));
  const wereBothThere =
    $end.parent.type === $border.nodeBefore?.type &&
    $start.parent.type === $border.nodeAfter?.type &&
    $end.nodeBefore !== null &&
    $start.nodeAfter !== null;
  // A list that the edit made has no place in the old document to be told apart by: it was pasted or typed as it is.
  if (!wereBothThere) return true;
  return $end.depth === $start.depth && $end.after() === $start.before();
}

/** Backspace at the very start of a list that follows one like it makes them one, rather than undoing its item. */
function joinWithListAbove(editor: Editor): boolean {
  if (editor.can().undoInputRule()) return false;
  const { state, view } = editor;
  const { $from, empty } = state.selection;
  const listDepth = $from.depth - 2;
  if (!empty || listDepth < 1 || $from.parentOffset > 0) return false;
  if ($from.index(listDepth + 1) > 0 || $from.index(listDepth) > 0) return false;
  const border = $from.before(listDepth);
  if (!areJoinable(state.doc.resolve(border).nodeBefore, $from.node(listDepth))) return false;
  if (!canJoin(state.doc, border)) return false;
  view.dispatch(state.tr.join(border).scrollIntoView());
  return true;
}
