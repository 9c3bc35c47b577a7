import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { changedRange } from "./changed-range";

const LONG_BLOCKS = 100;
/** What comes in one piece is pasted rather than written. */
const MOST_AT_ONCE = 5;
const MOST_WRITTEN = 100;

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
  const change = changedRange(before, doc);
  if (!change) return written;
  const start = doc.resolve(change.from);
  // Any of its neighbours may be what is left of the line that was split.
  const first = Math.max(start.index(0) - 1, 0);
  const last = Math.min(doc.resolve(change.to).index(0) + 1, doc.childCount - 1);
  if (last - first > MOST_AT_ONCE) return written;
  // All at once: what is no longer marked costs a new line's time.
  const kept = written.find().length > MOST_WRITTEN ? DecorationSet.empty : written;
  const added: Decoration[] = [];
  for (let index = first; index <= last; index++) {
    const from = start.posAtIndex(index, 0);
    const to = from + doc.child(index).nodeSize;
    const isMarked = kept.find(from + 1, from + 1).length > 0;
    if (!isMarked) added.push(Decoration.node(from, to, { class: "just-written" }));
  }
  return kept.add(doc, added);
}
