import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";

const LONG_BLOCKS = 100;
/** What comes in one piece is pasted rather than written. */
const MOST_AT_ONCE = 5;
const MOST_WRITTEN = 200;
/**
 * More lines than the browser lays out around the view. Were these not marked, each new line would push one of them out
 * there, and the browser go through all blocks once more.
 */
const LINES_AROUND = 100;

const longDocumentKey = new PluginKey<DecorationSet>("longDocument");

/**
 * Marks a document of many blocks, and in it the lines that were written last. Were these told by their places in a style
 * rule, each new line would restyle all blocks.
 */
export const longDocument = Extension.create({
  name: "longDocument",
  addProseMirrorPlugins: () => [
    new Plugin<DecorationSet>({
      key: longDocumentKey,
      state: {
        init: () => DecorationSet.empty,
        apply(transaction, written, { doc: before }, { doc }) {
          if (!transaction.docChanged) return written;
          const kept = written.map(transaction.mapping, doc);
          return isLong(doc) && doc.childCount > before.childCount ? withNewLines(kept, before, doc) : kept;
        },
      },
      props: {
        attributes: ({ doc }): Record<string, string> => (isLong(doc) ? { class: "long-document" } : {}),
        decorations: (state) => longDocumentKey.getState(state),
      },
    }),
  ],
});

function isLong({ childCount }: Node): boolean {
  return childCount > LONG_BLOCKS;
}

function withNewLines(written: DecorationSet, before: Node, doc: Node): DecorationSet {
  const changed = changedBlocks(before, doc);
  // Any of its neighbours may be what is left of the line that was split.
  const first = Math.max(changed.first - 1, 0);
  const last = Math.min(changed.last + 1, doc.childCount - 1);
  if (last - first > MOST_AT_ONCE) return written;
  const start = doc.resolve(0);
  const kept = written.find().length > MOST_WRITTEN ? onlyAround(written, doc, first) : written;
  const added: Decoration[] = [];
  for (let index = first; index <= last; index++) {
    const from = start.posAtIndex(index, 0);
    const to = from + doc.child(index).nodeSize;
    const isMarked = kept.find(from + 1, from + 1).length > 0;
    if (!isMarked) added.push(Decoration.node(from, to, { class: "just-written" }));
  }
  return kept.add(doc, added);
}

/** Many at once, since what is no longer marked costs a new line's time. */
function onlyAround(written: DecorationSet, doc: Node, line: number): DecorationSet {
  const placeOf = (index: number) => doc.resolve(0).posAtIndex(index, 0);
  const from = placeOf(Math.max(line - LINES_AROUND, 0));
  const to = placeOf(Math.min(line + LINES_AROUND, doc.childCount));
  return written.remove(written.find().filter((mark) => mark.from < from || mark.to > to));
}

/** Told by the blocks themselves: among blank lines a new one looks like its neighbours. */
function changedBlocks(before: Node, doc: Node): { readonly first: number; readonly last: number } {
  let first = 0;
  while (first < before.childCount && before.child(first) === doc.child(first)) first++;
  let same = 0;
  const isSameAbove = (index: number) =>
    before.child(before.childCount - index) === doc.child(doc.childCount - index);
  while (same < before.childCount - first && isSameAbove(same + 1)) same++;
  return { first, last: doc.childCount - same - 1 };
}
